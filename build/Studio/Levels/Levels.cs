using System.Collections.Generic;
using System.IO;
using System.Text;
using LevelFormat;

namespace Studio.Levels;

/// <summary>Packs each `.level` file as the game's services deliver it: an archive with a property list.</summary>
internal sealed class Levels : IKind
{
    public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache) =>
        Work.Each([.. sources], source => cache.Keep($"levels/{source.Title}.zip", () => Pack(source), source.Title, source.Key));

    private static byte[] Pack(Source source)
    {
        string text = Mistake.In(() => LevelText.ToPropertyList(source.File, source.Text));
        return Archive.Of([(Path.GetFileName(source.Title) + ".plist", Encoding.UTF8.GetBytes(text))]);
    }
}
