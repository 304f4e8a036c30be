using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;

namespace Studio;

/// <summary>Writes a pack: a plain zip file whose entries are stored as they are, because pictures are packed already and the rest is read sooner.</summary>
internal static class PackWriter
{
    /// <summary>Zip files have no time before this one, and equal content shall give equal packs.</summary>
    private static readonly DateTimeOffset NoTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static void Write(string file, IEnumerable<Entry> entries)
    {
        string part = file + ".part";
        using (ZipArchive zip = new(File.Create(part), ZipArchiveMode.Create))
            foreach (Entry entry in entries)
            {
                ZipArchiveEntry place = zip.CreateEntry(entry.Name, CompressionLevel.NoCompression);
                place.LastWriteTime = NoTime;
                using Stream from = File.OpenRead(entry.File), to = place.Open();
                from.CopyTo(to);
            }
        // Running games and hard links keep the old file. Windows replaces none that somebody has open, but it lets go of the name.
        File.Delete(file);
        File.Move(part, file);
    }
}
