using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Engine;
using LevelFormat;
using Studio.Sounds;

namespace Studio.Levels;

/// <summary>Packs each `.level` file as the game's services deliver it: an archive with a property list.</summary>
internal sealed class Levels : IKind
{
    private const int FewestKinds = 3;

    public IEnumerable<Entry> Make(IReadOnlyList<Source> sources, Cache cache) =>
        Work.Each([.. sources], source => cache.Keep($"levels/{source.Title}.zip", () => Pack(source), source.Title, source.Key));

    private static byte[] Pack(Source source)
    {
        string text = Mistake.In(() =>
        {
            string written = LevelText.ToPropertyList(source.File, source.Text);
            Check(source.Lines);
            return written;
        });
        return Archive.Of([(Path.GetFileName(source.Title) + ".plist", Encoding.UTF8.GetBytes(text))]);
    }

    /// <summary>The editor saves such levels too, because somebody may be in the middle of one.</summary>
    private static void Check(List<ContentLine> lines)
    {
        if (lines.Find(line => line.Name == "moves" && line.Number(line.Value) < 1) is { } moves)
            throw moves.Fault("a level has one move at least");
        if (lines.Find(line => line.Name == "colours") is { } colours && lines.Where(line => line.Name is "colours" or "falling").SelectMany(line => line.Items()).Count() < FewestKinds)
            throw colours.Fault("three colours at least: with two, what falls makes matches for minutes");
        if (lines.Find(line => line.Name == "scores") is { } scores && scores.Numbers(3) is var stars && !stars.SequenceEqual(stars.Order()))
            throw scores.Fault("each star takes more points than the one before");
    }
}
