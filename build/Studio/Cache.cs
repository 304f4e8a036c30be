using System;
using System.Collections.Concurrent;
using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace Studio;

/// <summary>Keeps what was made in files named after all that it was made from, this program included, so nothing is ever out of date.</summary>
internal sealed class Cache(string folder)
{
    private const int KeyLength = 40;
    private static readonly TimeSpan Patience = TimeSpan.FromDays(1);
    private readonly ConcurrentDictionary<string, Lazy<string>> used = new();

    /// <summary>Changes with every change of this program.</summary>
    public static string Maker { get; } = typeof(Cache).Module.ModuleVersionId.ToString("N");

    public static string KeyOf(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content))[..KeyLength];

    /// <summary>Gives an entry of a pack whose bytes <paramref name="make"/> makes, unless an earlier build had the same ingredients.</summary>
    public Entry Keep(string name, Func<byte[]> make, params string[] ingredients)
    {
        string key = KeyOf(Encoding.UTF8.GetBytes(string.Join('\0', [Maker, .. ingredients])));
        // Two drawings may be alike; then one of them waits for the other.
        Lazy<string> file = used.GetOrAdd(key, _ => new Lazy<string>(() => FileOf(key, make)));
        return new Entry(name, file.Value, key);
    }

    /// <summary>Forgets what no build has asked for since yesterday. Changing back and forth between branches stays quick.</summary>
    public void Sweep()
    {
        foreach (FileInfo file in new DirectoryInfo(folder).EnumerateFiles())
            if (file.Name.Length == KeyLength && !used.ContainsKey(file.Name) && DateTime.UtcNow - file.LastAccessTimeUtc > Patience)
                file.Delete();
    }

    private string FileOf(string key, Func<byte[]> make)
    {
        string file = Path.Combine(folder, key);
        if (File.Exists(file))
            File.SetLastAccessTimeUtc(file, DateTime.UtcNow);
        else
            WriteWhole(file, make());
        return file;
    }

    /// <summary>A build that is stopped half way must not leave half a file under a good name.</summary>
    private static void WriteWhole(string file, byte[] content)
    {
        string part = $"{file}.{Guid.NewGuid():N}";
        File.WriteAllBytes(part, content);
        File.Move(part, file, overwrite: true);
    }
}
