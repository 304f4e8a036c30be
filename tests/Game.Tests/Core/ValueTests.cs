using System.Collections.Generic;
using System.Linq;
using SharedCore;
using Tessary.Utils;
using static Tessary.Utils.Utils;

namespace Game.Tests.Core;

public class ValueTests : GameTest
{
    [Fact]
    public void SidesAgreeWithTheirOffsets()
    {
        foreach (var side in allSides)
        {
            Assert.Equal(new int2(0, 0), SideOffset(side) + MirrorSide(side));
            Assert.Equal(SideOffset(side), SideOffset(SideHorizontal(side)) + SideVertical(side));
            Assert.Equal(SideToAngle(side), (SideToAngle(RotateSide(side, 1)) + 45) % 360);
        }

        Assert.Equal((Side.TopLeft, Side.Top), (RotateSide(Side.Top, -1), RotateSide(Side.Left, 10)));
        Assert.Equal(new int2(1, 3), new int2(2, 3) + Side.Left);
        Assert.Equal(("02:05", "100:00"), (ToTimerFormat(125.9f), ToTimerFormat(6000)));
    }

    [Theory]
    [InlineData("4.30", "3.99")]
    [InlineData("4.50", "4.99")]
    [InlineData("7", "6.99")]
    [InlineData("0.20", "0")]
    [InlineData("-3", "0")]
    public void PricesEndIn99(string price, string rounded) =>
        Assert.Equal(decimal.Parse(rounded), MathExtensions.RoundTo99(decimal.Parse(price)));

    [Fact]
    public void MixesMeetInTheMiddle()
    {
        Assert.Equal((2.5f, 7.5f), (MathExtensions.MixIn(0, 10, 0.5f, 2), MathExtensions.MixOut(0, 10, 0.5f, 2)));
        Assert.Equal(5, MathExtensions.MixInOut(0, 10, 0.5f, 2));
        Assert.Equal(0.5f, EasingFunctions.easeInOutQuad(0.5f));
    }

    [Fact]
    public void AMissingKeyIsExplainedAndADoubleOneKeepsItsValue()
    {
        var numbers = new NiceDictionary<int, string> { [1] = "a", [2] = "b", [3] = "c" };
        var missing = Assert.Throws<NiceKeyNotFoundException<int>>(() => numbers[7]);
        Assert.Equal("The key '7' was not found in the dictionary with 3 keys. Some are: 1, 2, 3, ", missing.Message);
        numbers.Add(1, "z");
        Assert.Equal("a", numbers[1]);
        Assert.Equal(["Already contains this key 1, here are some others: 1, 2, 3, "], TakeErrors());
    }

    [Fact]
    public void AnEntryGoesWithBothOfItsNames()
    {
        var bundles = new MultiKeyDictionary<string, int>();
        bundles.Add("map", "path/map", 1);
        bundles["path/map"] = 2;
        Assert.Equal((2, "map", 1), (bundles["map"], bundles.GetPrimaryKey("path/map"), bundles.Count));
        bundles.Remove("path/map");
        Assert.False(bundles.ContainsKey("map") || bundles.ContainsKey("path/map"));
    }

    [Fact]
    public void APriorityQueueServesTheLatestOfTheSmallestKey()
    {
        var queue = new SharedCore.PriorityQueue<int, string>();
        foreach (var (priority, name) in new List<(int, string)> { (5, "a"), (1, "b"), (5, "c"), (1, "d") })
            queue.Enqueue(priority, name);
        Assert.Equal("bdac", string.Concat(queue));
        Assert.Equal("d", queue.Dequeue());
        Assert.Equal(["b"], queue.DequeueGroup());
        Assert.Equal("ca", string.Concat(Enumerable.Repeat(queue, 2).Select(q => q.Dequeue())));
    }
}
