using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;

namespace Studio;

/// <summary>Zip files in memory. The same content gives the same bytes, whenever it is packed.</summary>
internal static class Archive
{
    public static byte[] Of(IEnumerable<(string Name, byte[] Bytes)> files, CompressionLevel compression = CompressionLevel.Optimal)
    {
        using MemoryStream packed = new();
        using (ZipArchive archive = new(packed, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (name, bytes) in files)
            {
                ZipArchiveEntry entry = archive.CreateEntry(name, compression);
                entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using Stream content = entry.Open();
                content.Write(bytes);
            }
        return packed.ToArray();
    }
}
