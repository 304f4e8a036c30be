using System;
using System.IO;
using System.Linq;

namespace Studio;

/// <summary>
/// Detects from the names, sizes and times of all files that nothing has changed, which takes milliseconds. If anything has, the build
/// compares the contents.
/// </summary>
internal static class Inputs
{
    public static bool AreUnchanged(Folders folders)
    {
        string stateFile = StateFileOf(folders);
        return File.Exists(stateFile) && File.ReadAllText(stateFile) == Describe(folders);
    }

    public static void SaveState(Folders folders) => File.WriteAllText(StateFileOf(folders), Describe(folders));

    private static string StateFileOf(Folders folders) => Path.Combine(folders.Cache, "inputs");

    private static string Describe(Folders folders)
    {
        var files = new[] { folders.Content, folders.Packs }
            .Where(Directory.Exists)
            .SelectMany(folder => new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories))
            .Select(file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}")
            .Order(StringComparer.Ordinal);
        return string.Join('\n', files.Prepend($"{Cache.ProgramId} {folders}"));
    }
}
