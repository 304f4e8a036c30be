using System.Linq;

namespace Game.Tests.Match3;

/// <summary>How a board's matches are resolved by the rules of the shipped game.</summary>
public class ResolutionTests : PlayTest
{
    /// <summary>The board's rows; the numbers of matches of three, four, corners and five; the enchanter that they earn, and its cell.</summary>
    public static TheoryData<string[], string, string> Matches => new()
    {
        { ["ggg", "ooo"], "2000", "" },
        { ["gggg"], "0100", "EnchanterRow (" },
        { ["g", "g", "g", "g"], "0100", "EnchanterColumn (" },
        { ["ggggg"], "0001", "EnchanterRows (2, 0)" },
        { ["g", "g", "g", "g", "g"], "0001", "EnchanterColumns (0, 2)" },

        // The lines of a corner or a cross are no matches of their own.
        { ["goo", "gow", "ggg"], "0010", "Enchanter (0, 0)" },
        { ["owgow", "wogwo", "ggggg", "owgow", "wogwo"], "0001", "EnchanterColumns (2, 2)" },
    };

    [Theory]
    [MemberData(nameof(Matches))]
    public void MatchesAreCountedByShapeAndEarnTheEnchanterOfTheirShape(string[] rows, string counts, string earned)
    {
        Build(rows);
        Session.isPlaying = true;
        Session.StartRoutine(Session.TurnState(checkMatches: true));
        var enchanters = Engine.Find.All<Enchanter>().Select(static enchanter => $"{enchanter.Name} {enchanter.coord}").ToList();
        Assert.Equal(counts, $"{Session.Match3Count}{Session.Match4Count}{Session.MatchTlCount}{Session.Match5Count}");
        Assert.Equal(earned.Length > 0 ? 1 : 0, enchanters.Count);
        Assert.All(enchanters, found => Assert.StartsWith(earned, found));
    }

    [Theory]
    [InlineData("BuriedCrystal")]
    [InlineData("Bush")]
    public void AMatchClearsBushesAndBuriedCrystalsBesideIt(string kind)
    {
        var level = Level("gggo");
        level.slots.ForEach(slot => slot.generator = false);
        (level.slots[3].chip, level.slots[3].color_id) = (kind, 0);
        Build(level);
        var piece = PieceAt(3, 0);
        Play();
        Assert.True(piece == null);
    }
}
