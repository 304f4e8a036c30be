using System;
using Engine;
using static Game.RewardType;

namespace Game.Tests.LiveEvents;

public class BuffTests : GameTest
{
    private readonly Feature early;
    private readonly BuffAssistant buffs;

    public BuffTests()
    {
        early = new Feature(3);
        buffs = new SceneObject("Buffs").AddComponent<BuffAssistant>();
        buffs.IntentionalDestroy = true;
    }

    [Theory]
    [InlineData(new[] { 1.5f }, 5, 1)]
    [InlineData(new[] { 1f }, 3, 0)]
    [InlineData(new[] { 2.5f, 3.5f }, 16, 4)]
    public void EachBuffAddsToTheBaseValueRoundedUp(float[] factors, float final, int repeats)
    {
        Array.ForEach(factors, factor => BuffEvents.OnBuffReceived.Broadcast(scrolls_multiplier_instant, factor));
        Assert.True(buffs.TryGetFinalBuffableValue(scrolls_multiplier_instant, out var value));
        var handler = early.InstantBuffHandler;
        Assert.Equal((final, repeats, factors.Length), (value, handler.GetTotalMultiplierValue(), handler.NumberOfAllActivatedBuffs()));

        handler.ResetBuffableValues(scrolls_multiplier_instant);
        Assert.Equal((0, 0), (handler.GetLastBuffedDelta(scrolls_multiplier_instant), handler.GetTotalMultiplierValue()));
    }

    [Fact]
    public void ReducingAndLastingBuffsAreNotRecorded()
    {
        BuffEvents.OnBuffReceived.Broadcast(scrolls_multiplier_duration, 2);
        BuffEvents.OnBuffReceived.Broadcast(scrolls_multiplier_instant, 0.5f);
        Assert.Equal(("_targetsDelta < 0", 0), (Assert.Single(TakeErrors()), early.InstantBuffHandler.NumberOfAllActivatedBuffs()));
    }

    [Fact]
    public void BuffIconComesFromTheFirstRunningFeature()
    {
        var late = new Feature(7);
        Assert.Equal("3", buffs.GetBuffIconName(scrolls_multiplier_instant));
        early.IsRunning = false;
        Assert.Equal("7", buffs.GetBuffIconName(scrolls_multiplier_instant));
        late.InstantBuffHandler.Dispose();
        Assert.Equal(("", false, -1), (buffs.GetBuffIconName(scrolls_multiplier_instant), buffs.TryGetOriginalBuffableValue(scrolls_multiplier_instant, out var value, -1), value));
    }

    private sealed class Feature : IBuffable
    {
        private readonly int scrolls;

        public Feature(int scrolls)
        {
            (this.scrolls, InstantBuffHandler) = (scrolls, new InstantBuffHandler(this));
            foreach (var type in new[] { scrolls_multiplier_instant, scrolls_multiplier_duration })
                InstantBuffHandler.AddListener(type, response => InstantBuffHandler.OnBuffApplied(response, null));
        }

        public bool IsRunning { get; set; } = true;

        public InstantBuffHandler InstantBuffHandler { get; }

        public bool TryGetOriginalBuffableValue(RewardType buff, out float value, float defaultValue) => (value = scrolls) > 0;

        public bool CanDisplayBuff(RewardType buff) => true;

        public bool TryGetBuffIconName(RewardType buff, out string? name) => (name = $"{scrolls}") != "";

        public bool TryGetBuffIconTemplate(RewardType buff, out SceneObject? template) => (template = null) != null;

        public bool IsEligibleForBuff() => IsRunning;
    }
}
