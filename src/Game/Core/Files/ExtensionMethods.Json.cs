using System;
using System.IO;
using System.Linq;
using System.Text;
using Engine;
using Newtonsoft.Json;

namespace Game;

/// <summary>Objects as JSON, in texts and files.</summary>
public static partial class ExtensionMethods
{
    public static string ToJson(this object self, bool prettyPrint = false) =>
        JsonConvert.SerializeObject(self, prettyPrint ? Formatting.Indented : Formatting.None, GameJson.Values);

    public static T? FromJson<T>(string jsonData) => JsonConvert.DeserializeObject<T>(jsonData, GameJson.Values);

    /// <summary>Writes a file, with the folders above it, and returns what it says.</summary>
    public static string ExtensionSaveToJson<T>(this T me, string path)
    {
        var text = JsonConvert.SerializeObject(me, GameJson.Files);
        SafeFile.Write(Path.GetFullPath(path), Encoding.UTF8.GetBytes(text));
        return text;
    }

    /// <summary>Reads a file whose ending may be left out. None, after a report, when there is none or when it is broken.</summary>
    public static T? ExtensionLoadFromJson<T>(string path)
    {
        var file = new[] { path, path + ".json", path + ".trec" }.FirstOrDefault(File.Exists);
        if (file == null)
        {
            Log.Error("No file found to load at path: " + path);
            return default;
        }

        try
        {
            return JsonConvert.DeserializeObject<T>(File.ReadAllText(file), GameJson.Files);
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error("Failed to load {0} from {1} due to {2}", typeof(T).FullName, file, exception.Message);
            return default;
        }
    }
}
