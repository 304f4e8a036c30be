using System;
using System.IO;
using System.Text;
using Engine;
using Newtonsoft.Json;

namespace Game;

/// <summary>The player's profile on this machine. Trouble with its file neither stops the game nor destroys what the file holds.</summary>
internal sealed class ProfileFile
{
    private static readonly JsonSerializerSettings Format = new() { Formatting = Formatting.Indented, NullValueHandling = NullValueHandling.Ignore };

    private readonly string path;

    /// <summary>The file may hold a good profile that was only out of reach, and the next start may find it.</summary>
    private readonly bool isLeftAlone;

    public ProfileFile(string path)
    {
        this.path = path;
        try
        {
            Data = Read() ?? Data;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            isLeftAlone = true;
            EngineLog.Error($"The profile cannot be read, so nothing is saved until the next start: {fault.Message}");
        }
    }

    public UserData Data { get; } = new();

    /// <summary>Every save holds all of it, so the next one makes up for one that fails.</summary>
    public void Save()
    {
        if (isLeftAlone)
            return;
        try
        {
            SafeFile.Write(path, Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(Data, Format)));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"The profile cannot be saved now: {fault.Message}");
        }
    }

    private UserData? Read()
    {
        try
        {
            return JsonConvert.DeserializeObject<UserData>(File.ReadAllText(path), Format) ?? throw new JsonException("It is empty.");
        }
        catch (Exception fault) when (fault is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
        catch (JsonException fault)
        {
            var aside = $"{path}.damaged-{WallClock.UtcNow:yyyyMMdd-HHmmss}";
            File.Move(path, aside);
            EngineLog.Error($"The profile is damaged, and is kept as {Path.GetFileName(aside)}: {fault.Message}");
            return null;
        }
    }
}
