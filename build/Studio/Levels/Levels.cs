using System;
using System.Collections.Generic;
using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Text;
using Engine;

namespace Studio.Levels;

/// <summary>Packs each `.level` file as the game's services deliver it: an archive with a property list.</summary>
internal sealed class Levels : IKind
{
    public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache) =>
        Work.Each([.. sources], source => cache.Keep($"levels/{source.Title}.zip", () => Pack(source), source.Title, source.Key));

    private static byte[] Pack(Source source)
    {
        string text = Mistake.In(() => LevelText.ToPropertyList(source.File, source.Text));
        using MemoryStream bytes = new();
        using (ZipArchive archive = new(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            ZipArchiveEntry entry = archive.CreateEntry(Path.GetFileName(source.Title) + ".plist");
            // The same level gives the same bytes, whenever it is packed.
            entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using Stream content = entry.Open();
            content.Write(Encoding.UTF8.GetBytes(text));
        }

        return bytes.ToArray();
    }
}
