using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Engine;
using Net.Vandrel.Pelican.Common;
using Net.Vandrel.Pelican2.Liveops;
using Sdk.Tests.Config;
using Vandrel.KZ;
using Vandrel.KZ.Bundles.Config;
using Vandrel.KZ.Json;
using static Sdk.Tests.Config.TestBundle;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game.Tests.Meta;

public class EnrolmentTests : PlayerTest
{
    private const string From = "2024-01-01T00:00:00Z";
    private const string Until = "2099-01-01T00:00:00Z";

    private List<string> records = [];

    [Theory]
    [InlineData("TreasureHunt", "TreasureHunt", 0)]
    [InlineData("Regatta", "Regatta", 1)]
    [InlineData(null, "OTHER", 1)]
    public void JoiningAnEventIsRecordedAndBeginsTheCountsOfItsKindAnew(string? type, string recorded, int huntsLeft)
    {
        Announce(type is null ? [] : [("event_type", type)]);
        Api.IncrementGamesPlayedCount(1, EventType.TreasureHunt);
        Api.IncrementGamesPlayedCount(1, EventType.OTHER);
        Api.IncrementLevelWinCount(1, EventType.TreasureHunt);
        Await(() => KZGameEvents.ApplyLocalUpdates() || records.Count > 0);
        Assert.Equal([recorded + " 7"], records);
        Assert.Equal(
            (huntsLeft, huntsLeft, 1),
            (Api.GetGamesPlayedCount(1, EventType.TreasureHunt), Api.GetLevelWinCount(1, EventType.TreasureHunt), Api.GetGamesPlayedCount(1, EventType.OTHER)));
    }

    [Fact]
    public void ASaleWaitsForItsFeatureAndEachOfItsChecksIsAsked()
    {
        Announce(
            ("event_type", "SkinnableSale"), ("rewards.0.visual", "silver"), ("rewards.0.0.reward_type", "gold"), ("rewards.0.0.qty", 5));
        var checker = Assets.Load<KzGameEventsCustomAvailabilityChecker>("events/availability")!;
        var (hasRoom, asked) = (false, default(KZGameEvent));
        checker.RegisterEventCustomAvailabilityCheck(EventType.SkinnableSale, _ => hasRoom);
        checker.RegisterEventCustomAvailabilityCheck(EventType.SkinnableSale, sale => (asked = sale) != null);
        Await(() => (KZGameEvents.ApplyLocalUpdates(), asked).asked != null);
        Assert.Empty(records);
        hasRoom = true;
        KZGameEvents.ApplyLocalUpdates();
        var sale = Assert.Single(KZGameEvents.GameEvents);

        Assert.True(RewardData.TryGetRewardsPackFromEventConfig("rewards.0", out var pack, maxParse: 9, sale));
        RewardData.TryGetRewardVisualFromConfig(out var visuals, sale);
        Assert.Equal((5, RewardVisual.silver_chest, true, pack.Visual), (pack.Rewards.Single().Amount, pack.Visual, pack.IsValueChest, visuals.Single()));

        Restart();
        Start();
        Assert.False(Assets.Load<KzGameEventsCustomAvailabilityChecker>("events/availability")!.CustomAvailabilityCheck(sale));
    }

    [Fact]
    public void NoEventIsJoinedBeforeTheGameHasStarted()
    {
        Announce(("event_type", "Regatta"));
        Await(() => KZGameEvents.PreparingGameEvents.Count > 0);
        StartAgain();
        Assert.Equal(ParticipationEnum.NotAvailable, Assert.Single(KZGameEvents.GameEvents).Participation);
        KZGameEvents.ApplyLocalUpdates();
        Assert.Equal(ParticipationEnum.Participate, Assert.Single(KZGameEvents.GameEvents).Participation);
    }

    /// <summary>Starts the game on a backend that has one event, with this content.</summary>
    private void Announce(params (string Path, object Value)[] content)
    {
        var server = GoOnline();
        var general = Group(
            "general",
            [
                .. Nodes([("name", "Honey"), ("startDate", From), ("endDate", Until), ("duration", 0), ("exposure", 100)]),
                .. new[] { "useDeviceTime", "useFixedDuration", "exclusive" }.Select(flag => Value(flag, "nbo", "false")),
                Value("targetSegment", "nfo", AtLeast("Economy.GoldBalance", 0)),
            ]);
        server.PutBundle("gameevents/7/1", 1, """{"id":7,""" + Document(1, [general, Group("content", Nodes(content))])[1..]);
        var listed = new GameEventPromoted
        {
            Id = new GameEventID(7, 0), Version = 1, Name = "Honey", UpdatedAt = DateTime.UnixEpoch, StartsAt = DateTime.UnixEpoch,
            EndsAt = DateTime.UnixEpoch.AddYears(129), StartsAtStringified = From, EndsAtStringified = Until,
            DeviceTime = false, Duration = 0, Exclusive = false,
        };
        server.Put("gameevents/promoted.json", Encoding.UTF8.GetBytes(IdlSerializer.Instance.Serialize(new GameEventsRemote([listed]))));
        Start();
        records = Reports.Local(1004);
    }
}
