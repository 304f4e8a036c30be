using System.Collections.Generic;
using System.Linq;

namespace LevelFormat;

/// <summary>Whether a player can collect what a level asks for.</summary>
public static partial class LevelText
{
    /// <summary>For one that is enchanted twice; beside a multiplier it is worth more.</summary>
    private const int MostForAPiece = 3;

    /// <summary>They give again and again.</summary>
    private static readonly string[] Springs = ["pool", "plot", "well", "dragon", "event", "flower-bed", "bees"];

    private static IEnumerable<(string Word, string Fault)> CheckTargets(Dictionary<string, object> level)
    {
        var targets = Targets(level).ToList();
        if (targets.Count == 0)
            yield return ("targets", "a level without a target is won before it begins");
        if (targets.GroupBy(target => target.Kind.Counts).FirstOrDefault(same => same.Count() > 1) is { } twice)
            yield return (twice.Last().Kind.Word, $"there is a target {twice.Key} already");

        var falling = WordsFalling(level).ToHashSet();
        var standing = Board(level).SelectMany(row => row).SelectMany(WordsOf).ToLookup(word => word);
        foreach (var (kind, count) in targets)
        {
            if (FindFault(kind, count) is { } fault)
                yield return (kind.Word, fault);
        }

        string? FindFault(TargetKind kind, int count) =>
            count < 1 ? "a target begins at 1"
            : kind.Seed is { } seed && Most(seed) == 0 ? $"it grows out of {seed}, which neither falls nor stands on the board"
            : kind.From.Sum(Most) is var most && most >= count ? null
            : most > 0 ? $"nobody can collect {count}: the board gives {most} at most"
            : $"nobody can collect it: {(kind.From.Length == 0 ? "no piece gives it" : $"no {string.Join(" or ", kind.From)} falls or stands on the board")}";

        double Most(string word)
        {
            var isPiece = LevelCodes.Contents.Any(content => content.Word == word && content.Piece != "");
            var isEndless = falling.Contains(word) || (standing.Contains(word) && (Springs.Contains(word) || (isPiece && standing.Contains("multiplier"))));
            return isEndless ? double.PositiveInfinity : standing[word].Count() * (isPiece ? MostForAPiece : 1);
        }
    }

    private static IEnumerable<string> WordsFalling(Dictionary<string, object> level)
    {
        var bubbles = SectionOf(level, "bubble_config");
        return [.. ColoursFalling(level), .. SpecialsFalling(level), .. bubbles.Count > 0 && PropertyLists.Integer(bubbles["maximum_on_board"]) > 0 ? ["bubble"] : Enumerable.Empty<string>()];
    }

    private static IEnumerable<string> WordsOf(CellCode cell)
    {
        if (LevelCodes.Content(cell.Content) is { } content)
            yield return content is { Piece: not "", Colour: > 0 } ? LevelCodes.Colours[content.Colour - 1] : content.Word;
        if (LevelCodes.Overlay(cell.Overlay).Ground is { } ground)
            yield return ground.Word;
    }
}
