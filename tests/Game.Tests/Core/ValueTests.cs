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

    [Theory]
    [InlineData("47:59:59", 1, 23, 59, 59)]
    [InlineData("5:04:09", 0, 5, 4, 9)]
    [InlineData("2 days", 2, 0, 0, 0)]
    [InlineData("2 days", 2, 12, 0, 0)]
    [InlineData("4 days", 3, 12, 0, 0)]
    [InlineData("00:00:00", 0, -1, 0, 0)]
    public void WhatIsNearIsToldToTheSecond(string text, int days, int hours, int minutes, int seconds)
    {
        Write(("texts/English.texts", "LTLE_TIMER_MORE \"{[DAY_COUNT]} days\""));
        Assert.Equal(text, new System.TimeSpan(days, hours, minutes, seconds).ToSummaryString());
    }

    [Fact]
    public void OrdersByChanceKeepAllItemsAndRepeatWithTheirSeed()
    {
        var list = Enumerable.Range(0, 20).ToList();
        var one = list.RandomizeOrder(new System.Random(5));
        Assert.Equal(Enumerable.Range(0, 20), list);
        Assert.Equal(one, list.RandomizeOrder(new System.Random(5)));
        list.Shuffle(5);
        var shuffled = list.ToArray();
        Assert.NotEqual(Enumerable.Range(0, 20), list);
        list.RandomizeInPlace(new System.Random(5));
        Assert.NotEqual(shuffled, list);
        Assert.Equal(Enumerable.Range(0, 20), list.Order());
    }

    [Theory]
    [InlineData(4, "1 3 4 5", "5 4 3 1")]
    [InlineData(0, "0 1 3 5", "5 3 1 0")]
    [InlineData(6, "1 3 5 6", "6 5 3 1")]
    public void ASortedListStaysSorted(int item, string up, string down)
    {
        List<int> rising = [1, 3, 5];
        List<int> falling = [5, 3, 1];
        rising.AddSorted(item);
        falling.AddReverseSorted(item);
        Assert.Equal((up, down), (string.Join(' ', rising), string.Join(' ', falling)));
    }

    [Fact]
    public void AListHasPagesAndADictionaryDefaults()
    {
        var list = Enumerable.Range(0, 25).ToList();
        Assert.Equal([20, 21, 22, 23, 24], list.GetPage(2, 10));
        Assert.Empty(list.GetPage(3, 10));
        var names = new Dictionary<string, string?> { ["a"] = null };
        Assert.Equal(("x", "x", "x"), (names.GetOrAdd("a", "x"), names["a"], names.GetOrAdd("a", "y")));
    }

    [Fact]
    public void AFullStackForgetsItsOldest()
    {
        var stack = new MaxStack<char>(3);
        foreach (var letter in "abcdc")
            stack.Push(letter);
        Assert.Equal("cdc", string.Concat(stack));
        stack.ForceRemoveAll('c');
        Assert.Equal(('d', 0), (stack.Pop(), stack.Count));
        Assert.Throws<System.InvalidOperationException>(() => stack.Peek());
    }

    [Fact]
    public void WhatWeighsMoreComesUpMoreOften()
    {
        var list = new WeightedProbabilityList<string>();
        list.Add("often", 3);
        list.Add("never", -4);
        list.Add("seldom", 2);
        Assert.Equal("often often often seldom seldom ", string.Join(' ', Enumerable.Range(0, 6).Select(list.GetRandomItem)));
        var drawn = new[] { list.RemoveRandomItem(new System.Random(1)), list.RemoveRandomItem() };
        Assert.Equal(["often", "seldom"], drawn.Order());
        Assert.Null(list.RemoveRandomItem());
    }

    [Fact]
    public void ListenersHearOfAValueUnlessItIsMuteOrTheSame()
    {
        List<int> heard = [];
        var value = new ObservableValue<int>(1, ignoreDuplicate: true);
        value.Connect(heard.Add, callWithInitialValue: true);
        value.Value = 1;
        value.Value = 2;
        value.Mute = true;
        value.Value = 3;
        value.Mute = false;
        value.Disconnect(heard.Add);
        value.Value = 4;
        Assert.Equal([1, 2], heard);
    }
}
