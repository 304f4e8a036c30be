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
        string memory = MemoryOf(folders);
        return File.Exists(memory) && File.ReadAllText(memory) == Describe(folders);
    }

    public static void Remember(Folders folders) => File.WriteAllText(MemoryOf(folders), Describe(folders));

    private static string MemoryOf(Folders folders) => Path.Combine(folders.Cache, "inputs");

    private static string Describe(Folders folders)
    {
        var files = new[] { folders.Content, folders.Packs }
            .Where(Directory.Exists)
            .SelectMany(folder => new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories))
            .Select(file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}")
            .Order(StringComparer.Ordinal);
        return string.Join('\n', files.Prepend($"{Cache.Maker} {folders}"));
    }
}
