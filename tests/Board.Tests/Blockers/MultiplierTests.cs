using System.Linq;
using Engine;

namespace Game.Tests.Match3.Blockers;

public class MultiplierTests : BlockerTest
{
    /// <summary>Code 101 has no walls, 111 has walls left and right, 113 everywhere but on the left.</summary>
    [Theory]
    [InlineData(101, 0, 1, 2)]
    [InlineData(101, 1, 2, 2)]
    [InlineData(111, 0, 1, 1)]
    [InlineData(111, 1, 2, 2)]
    [InlineData(113, 0, 1, 2)]
    [InlineData(113, 1, 2, 1)]
    [InlineData(113, 2, 1, 1)]
    public void MultiplierDoublesPiecesOnlyOnSidesWithoutAWall(int walls, int x, int y, int worth)
    {
        Build(
            slot => (slot.block_type, slot.multiplier_wall_code) = ("Multiplier2X", walls),
            CollectionType.Crystal,
            "gbg",
            "b*b",
            "gbg");
        var piece = PieceAt(x, y);
        Match(piece);
        Settle();
        Assert.Equal(worth, piece.collectableChip!.GetCollectionValue());
    }

    [Fact]
    public void PieceBetweenTwoMultipliersCountsFourTimes()
    {
        BuildBetween("Multiplier2X", CollectionType.Crystal);
        Match(PieceAt(1, 0));
        Settle();
        Assert.Equal(4, PieceAt(1, 0).collectableChip!.GetCollectionValue());
    }

    [Theory]
    [InlineData("", 1)]
    [InlineData("WishingWell", 2)]
    public void PieceThatIsNoTargetIsMultipliedOnlyOverAWell(string under, int worth)
    {
        Build(
            slot => (slot.block_type, slot.multiplier_wall_code) = ("Multiplier2X", 101),
            CollectionType.WaterDrop,
            "*b");
        if (under.Length > 0)
            At(1, 0).blockBottom = At(1, 0).SceneObject.AddComponent<WishingWell>();
        var part = PieceAt(1, 0).collectableChip!;
        At(0, 0).block!.BlockCrush([PieceAt(1, 0)], force: false);
        Settle();
        Assert.Equal(worth, part.GetCollectionValue());
    }

    /// <summary>The piece waits for the multiplier, and then flies to the jar.</summary>
    [Fact]
    public void JarCountsTheMultipliedValueOfAPiece()
    {
        BuildBetween("RainbowJar", CollectionType.Crystal);
        var piece = PieceAt(1, 0);
        foreach (var block in Board.GetAffectedBlocks([piece], isArrowShot: false).OrderByDescending(block => block.GetPriority()))
            block.BlockCrush([piece], force: false);
        piece.DestroyChip(forced: false, isCaptureBombBlast: false, isCaptureBombTarget: false);
        Settle();
        Assert.Equal((7, 0), (At(2, 0).block!.Level, Session.GetCollectionCount(CollectionType.Crystal)));
    }

    [Theory]
    [InlineData("", 2)]
    [InlineData("BubblePool", 1)]
    public void PieceBurstingOverAPoolIsNotMultiplied(string under, int times)
    {
        BuildBeside(under);
        var part = PieceAt(1, 0).collectableChip!;
        part.Enchant(playAnim: true, allowDoubleEnchant: true);
        Assert.Equal(times, part.collectionMultiplier);
    }

    [Fact]
    public void PoolResetsAPiecesMultipliedValueAndRemovesItsLabel()
    {
        BuildBeside("BubblePool");
        var piece = PieceAt(1, 0);
        At(0, 0).block!.BlockCrush([piece], force: false);
        Assert.True(piece.GetComponentInChildren<Text>() != null);
        At(1, 0).blockBottom!.BlockCrush([piece], force: false);
        Settle();
        Assert.Equal((1, true), (piece.collectableChip!.GetCollectionValue(), piece.GetComponentInChildren<Text>() == null));
    }

    /// <summary>An enchanted crystal with a multiplier on its left.</summary>
    private void BuildBeside(string under)
    {
        Build(
            slot =>
            {
                if (slot.position.x == 0)
                    slot.block_type = "Multiplier2X";
                else
                    (slot.chip, slot.color_id, slot.enchanted, slot.block_bottom_type) = ("SimpleChip", 4, true, under);
            },
            CollectionType.Crystal,
            "**");
        Step(2);
    }

    /// <summary>A crystal with a multiplier on its left and something else on its right.</summary>
    private void BuildBetween(string other, CollectionType target) => Build(
        slot => (slot.block_type, slot.block_level) = (slot.position.x == 0 ? "Multiplier2X" : other, 9),
        target,
        "*b*");
}
