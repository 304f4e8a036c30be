using System.Collections.Generic;
using System.Linq;

namespace LevelFormat;

/// <summary>What keeps a level from being won. The build refuses it, and the editor says so while somebody is in the middle of one.</summary>
public static partial class LevelText
{
    private const int FewestColours = 3;
    private const int Stars = 3;

    /// <summary>For one that is enchanted twice; beside a multiplier it is worth more.</summary>
    private const int MostForAPiece = 3;

    /// <summary>They give again and again.</summary>
    private static readonly string[] Springs = ["pool", "plot", "well", "dragon", "event", "flower-bed", "bees"];

    /// <returns>What is wrong, and the word of the line or of the target where it is.</returns>
    public static IEnumerable<(string Word, string Fault)> FindFaults(Dictionary<string, object> level)
    {
        var colours = ColoursFalling(level).ToHashSet();
        HashSet<string> falling = [.. colours, .. SpecialsFalling(level)];
        var bubbles = SectionOf(level, "bubble_config");
        if (bubbles.GetValueOrDefault("minimum_on_board") is > 0 || bubbles.GetValueOrDefault("maximum_on_board") is > 0)
            falling.Add("bubble");
        var cells = ((object[])level["layout_map"]).SelectMany(row => CellCode.ReadRow((string)row)).Where(cell => !cell.IsHole).ToList();
        if (PropertyLists.Integer(level["limiting_element_move_count"]) < 1)
            yield return ("moves", "a level has one move at least");
        if (colours.Count < FewestColours)
            yield return ("colours", "three colours at least: with two, what falls makes matches for minutes");
        if (!cells.Exists(cell => cell.IsSpawner))
            yield return ("board", "new pieces appear in no cell, so nothing would ever fall");
        if (level.GetValueOrDefault("score_thresholds") is object[] scores && (scores.Length != Stars || !scores.SequenceEqual(scores.Distinct().Order())))
            yield return ("scores", "there are three stars, and each takes more points than the one before");

        var targets = Targets(level).ToList();
        if (targets.Count == 0)
            yield return ("targets", "a level without a target is won before it begins");
        if (targets.GroupBy(target => target.Kind.Counts).FirstOrDefault(same => same.Count() > 1) is { } twice)
            yield return (twice.Last().Kind.Word, $"there is a target {twice.Key} already");
        var standing = cells.SelectMany(WordsOf).ToLookup(word => word);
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

    private static IEnumerable<string> WordsOf(CellCode cell)
    {
        if (LevelCodes.Content(cell.Content) is { } content)
            yield return content is { Piece.Length: > 0, Colour: > 0 } ? LevelCodes.Colours[content.Colour - 1] : content.Word;
        if (LevelCodes.Overlay(cell.Overlay).Ground is { } ground)
            yield return ground.Word;
    }
}
