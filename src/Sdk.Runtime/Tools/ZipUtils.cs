using System.IO;
using System.IO.Compression;
using System.Text;
using Vandrel.KZ.Extensions;

namespace Vandrel.KZ.Mediator.Utils;

/// <summary>Archives that hold one file, in memory.</summary>
public static class ZipUtils
{
    /// <summary>More than any archive of ours holds; a small download that unpacks to more would use up memory or disk.</summary>
    public const long LargestContent = 128 << 20;

    public static byte[] Compress(byte[] data, string fileName = "compressedFile")
    {
        var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create))
        {
            // The same content gives the same bytes, whenever it is packed.
            var entry = archive.CreateEntry(fileName);
            entry.LastWriteTime = new System.DateTimeOffset(2000, 1, 1, 0, 0, 0, System.TimeSpan.Zero);
            using var content = entry.Open();
            content.Write(data);
        }

        return packed.ToArray();
    }

    public static byte[] Compress(string text, string fileName = "compressedFile") => Compress(text.GetBytes(), fileName);

    /// <summary>The first file; nothing of an empty archive.</summary>
    public static byte[] Decompress(byte[] compressed)
    {
        using var archive = new ZipArchive(new MemoryStream(compressed));
        return archive.Entries is [var first, ..] ? Unpack(first.Open()) : [];
    }

    public static string DecompressToString(byte[] data) => Encoding.UTF8.GetString(Decompress(data));

    internal static byte[] Unpack(Stream source)
    {
        using (source)
        {
            var content = new MemoryStream();
            StreamExtensions.CopyTo(source, content, LargestContent);
            return content.ToArray();
        }
    }
}
