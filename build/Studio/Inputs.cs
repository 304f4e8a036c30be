using System;
using System.IO;
using System.Linq;

namespace Studio;

/// <summary>Tells from names, sizes and times alone that nothing was touched, which takes milliseconds. A touched file is then judged by its content.</summary>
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
