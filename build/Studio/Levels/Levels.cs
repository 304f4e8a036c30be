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

        // The editor saves such a level too, because somebody may be in the middle of it.
        if (source.Lines.Find(line => line.Name == "moves" && !(int.Parse(line.Value) > 0)) is { } moves)
            throw new Mistake(source.File, moves.Number, 1, "a level has one move at least");
        return Archive.Of([(Path.GetFileName(source.Title) + ".plist", Encoding.UTF8.GetBytes(text))]);
    }
}
