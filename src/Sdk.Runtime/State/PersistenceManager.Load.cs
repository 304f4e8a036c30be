using System;
using System.IO;

namespace Vandrel.KZ.Core.Persistence;

public sealed partial class PersistenceManager
{
    public FileLoadingResult Load<T>(T? defaultValue, out T? result, bool removeOnParsingFail = true, bool logError = true) =>
        Load(serializeTypes, EncryptionKey, DataPath, defaultValue, out result, removeOnParsingFail, logError, backupPath);

    /// <summary>
    /// Takes the copy when the file is missing or damaged. A file that is there but cannot be read now, because of its
    /// rights or a busy disk, is never deleted.
    /// </summary>
    public static FileLoadingResult Load<T>(
        bool serializeTypes,
        string? key,
        string dataPath,
        T? defaultValue,
        out T? result,
        bool removeOnParsingFail = true,
        bool isLoggingError = true,
        string? backupDataPath = null)
    {
        var main = Read<T>(serializeTypes, key, dataPath);
        result = main.Value;
        if (main.Outcome == FileLoadingResultEnum.Success)
            return new FileLoadingResult(main.Outcome);

        var copy = File.Exists(backupDataPath) ? Read<T>(serializeTypes, key, backupDataPath) : default(Attempt<T>?);
        var isRestored = copy?.Outcome == FileLoadingResultEnum.Success;
        if (main.IsDamaged && (removeOnParsingFail || copy != null && !isRestored))
            Remove(dataPath);
        if (isRestored)
        {
            result = copy!.Value.Value;
            return new FileLoadingResult(FileLoadingResultEnum.Success);
        }

        var message = copy == null ? main.Message : $"{main.Message}\nBackup restoring also failed:\n{copy.Value.Message}";
        if (message != null && isLoggingError)
            KZDebug.AppFlow.LogError("PersistenceManager:: " + message);
        result = defaultValue;
        return new FileLoadingResult(main.Outcome, main.Message, IsUnreadable: main is { Outcome: FileLoadingResultEnum.ParsingFailed, IsDamaged: false });
    }

    private static Attempt<T> Read<T>(bool serializeTypes, string? key, string path)
    {
        var name = Path.GetFileName(path);
        string text;
        try
        {
            text = File.ReadAllText(path);
        }
        catch (Exception failure) when (failure is FileNotFoundException or DirectoryNotFoundException)
        {
            return new Attempt<T>(FileLoadingResultEnum.FileNotExists);
        }
        catch (Exception failure) when (IsOfTheDisk(failure))
        {
            return new Attempt<T>(
                FileLoadingResultEnum.ParsingFailed, $"Can't ready all text from file \"{name}\"\nException: \"{failure.GetType().Name}\"");
        }

        try
        {
            if (key != null)
                text = Cryptography.Decrypt(text, key);
        }
        catch (Exception failure)
        {
            return Damaged($"Can't decrypt text from file \"{name}\"\nError message: \"{failure.Message}\".");
        }

        try
        {
            var value = Serializer(serializeTypes).Deserialize<T>(text) ?? throw new InvalidDataException("Object is null.");
            return new Attempt<T>(FileLoadingResultEnum.Success, Value: value);
        }
        catch (Exception failure)
        {
            return Damaged(
                $"Can't deserialize text from file \"{name}\" to type \"{typeof(T).FullName}\".\n"
                + $"Error message: \"{failure.Message}\".\nStacktrace:\n{failure.StackTrace}");
        }

        static Attempt<T> Damaged(string message) => new(FileLoadingResultEnum.ParsingFailed, message, IsDamaged: true);
    }

    private readonly record struct Attempt<T>(
        FileLoadingResultEnum Outcome, string? Message = null, T? Value = default, bool IsDamaged = false);
}
