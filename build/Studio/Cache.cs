using System;
using System.Collections.Concurrent;
using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace Studio;

/// <summary>Keeps what was made in files named after all that it was made from, this program included, so nothing is ever out of date.</summary>
internal sealed class Cache(string folder)
{
    private static readonly TimeSpan Patience = TimeSpan.FromDays(1);
    private readonly ConcurrentDictionary<string, bool> used = new();

    /// <summary>Changes with every change of this program.</summary>
    public static string Maker { get; } = typeof(Cache).Module.ModuleVersionId.ToString("N");

    public static string KeyOf(params string[] ingredients) =>
        KeyOf(Encoding.UTF8.GetBytes(Maker + "\0" + string.Join('\0', ingredients)));

    public static string KeyOf(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content))[..40];

    /// <summary>The file that holds what <paramref name="make"/> gives, which is asked only when no earlier build had the same key.</summary>
    public string Keep(string key, Func<byte[]> make)
    {
        string file = Path.Combine(folder, key);
        if (used.TryAdd(key, true) && File.Exists(file))
            File.SetLastAccessTimeUtc(file, DateTime.UtcNow);
        if (!File.Exists(file))
            WriteWhole(file, make());
        return file;
    }

    /// <summary>Forgets what no build has asked for since yesterday. Changing back and forth between branches stays quick.</summary>
    public void Sweep()
    {
        foreach (FileInfo file in new DirectoryInfo(folder).EnumerateFiles())
            if (file.Name.Length == 40 && !used.ContainsKey(file.Name) && DateTime.UtcNow - file.LastAccessTimeUtc > Patience)
                file.Delete();
    }

    /// <summary>A build that is stopped half way must not leave half a file under a good name.</summary>
    private static void WriteWhole(string file, byte[] content)
    {
        string part = $"{file}.{Guid.NewGuid():N}";
        File.WriteAllBytes(part, content);
        File.Move(part, file, overwrite: true);
    }
}
