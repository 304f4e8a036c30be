using System;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Engine;
using Vandrel.KZ.Json;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Core.Persistence;

/// <summary>
/// One file that keeps one state between runs, and perhaps a copy of it. Nothing here throws: a save that fails is
/// reported and leaves the old file, a load that fails gives the default.
/// </summary>
/// <param name="serializeTypes">For states that hold objects by their base types.</param>
/// <param name="backupPath">Where a copy of each good save goes.</param>
public sealed partial class PersistenceManager(string path, string? encryptionKey, bool serializeTypes = false, string? backupPath = null)
    : BasePersistenceManager(path, encryptionKey)
{
    public static event Action<Exception>? WriteOnDiskFailed;

    /// <summary>Saves are dropped: the file holds an older form that nobody has read yet.</summary>
    internal bool AwaitsMigration { get; set; }

    public void Save<T>(T state)
    {
        if (!AwaitsMigration)
            Save(serializeTypes, DataPath, EncryptionKey, state, backupPath);
    }

    public static void Save<T>(bool serializeTypes, string dataPath, string? key, T state, string? backupPath = null)
    {
        var number = SaveOrder.Of(dataPath).TakeNumber();
        if (Content(serializeTypes, dataPath, key, state) is { } content)
            Write(number, dataPath, content, backupPath);
    }

    /// <summary>
    /// Returns at once; another thread turns the state into text. Hand over a state that nobody changes any more. The
    /// program does not end before it is written.
    /// </summary>
    public void AsyncSave<T>(T state)
    {
        if (AwaitsMigration)
            return;
        var number = SaveOrder.Of(DataPath).TakeNumber();
        var content = Task.Run(() => Content(serializeTypes, DataPath, EncryptionKey, state));
        FrameCallbacks.ApplicationQuit += Finish;
        content.ContinueWith(_ => MainThreadDispatcher.Enqueue(Finish), TaskScheduler.Default);

        void Finish()
        {
            FrameCallbacks.ApplicationQuit -= Finish;
            if (content.Result is { } text)
                Write(number, DataPath, text, backupPath);
        }
    }

    /// <summary>The copy stays.</summary>
    public void Delete()
    {
        var order = SaveOrder.Of(DataPath);
        order.Do(order.TakeNumber(), () => Remove(DataPath));
    }

    private static IJsonSerializer Serializer(bool serializeTypes) =>
        serializeTypes ? PersistenceTypeDependentJsonSerializer.Instance : PersistenceJsonSerializer.Instance;

    private static string? Content<T>(bool serializeTypes, string dataPath, string? key, T state)
    {
        string text;
        try
        {
            text = Serializer(serializeTypes).Serialize(state);
        }
        catch (Exception failure)
        {
            Report(
                "Can't serialize type \"{0}\".\nError: \"{1}\"\nStack trace: \"{2}\"", typeof(T).FullName, failure.Message, failure.StackTrace);
            return null;
        }

        try
        {
            return key == null ? text : Cryptography.Encrypt(text, key);
        }
        catch (Exception failure)
        {
            ReportEncryption(dataPath, failure);
            return null;
        }
    }

    private static void Write(long number, string dataPath, string text, string? backupPath) => SaveOrder.Of(dataPath).Do(number, () =>
    {
        var content = Encoding.UTF8.GetBytes(text);
        if (!CreateFolderOf(dataPath))
            return;
        try
        {
            SafeFile.Write(dataPath, content);
        }
        catch (Exception failure) when (IsOfTheDisk(failure))
        {
            Report(
                "Can't write all text to file \"{0}\".\nException: \"{1}\"\nStack trace: \"{2}\"",
                Path.GetFileName(dataPath), failure.GetType().Name, failure.StackTrace);
            WriteOnDiskFailed?.Invoke(failure);
            return;
        }

        try
        {
            if (backupPath != null)
                SafeFile.Write(backupPath, content);
        }
        catch (Exception failure) when (IsOfTheDisk(failure))
        {
            Report(
                "Can't backup {0} to \"{1}\".\nError: \"{2}\"\nStack trace: \"{3}\"",
                Path.GetFileName(dataPath), Path.GetFileName(backupPath), failure.GetType().Name, failure.StackTrace);
        }
    });
}
