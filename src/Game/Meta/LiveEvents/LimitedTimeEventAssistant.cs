using System;
using System.Collections.Generic;
using Engine;
using SharedCore;
using Vandrel.KZ;

namespace Game;

/// <summary>The live events that the player takes part in. Where a scene has no such component, there are none.</summary>
public partial class LimitedTimeEventAssistant : Component
{
    /// <summary>The events have been built anew.</summary>
    public static readonly EventKey EventsParsed = new("EventsParsed");

    public static readonly EventKey<EventBase> OnBaseLimitedTimeEventFinished = new("LimitedTimeEventAssistant.OnBaseLimitedTimeEventFinished");

    private static LimitedTimeEventAssistant? instance;

    private readonly List<EventBase> events = [];

    /// <summary>Profiles keep the numbers.</summary>
    public enum EventType
    {
        /// <summary>Also stands for the main path.</summary>
        OTHER = -1,
        SeasonalGameEvent,
        StarChallenge,
        LevelUpChallenge,
        CharmBracelet,
        CloudyClimb,
        RegentsChallenge,
        TreasureHunt,
        SkinnableSale,
        RoyalTournamentEvent,
        StarTournamentEvent,
        SunshineStreak,
        MagicMatchTournamentEvent,
        BadgeCollectionTournament,
        TravelingTrader,
        SkinnableCloudyClimb,
        SkinnableLimitedTimeLevelEvent,
        LongFormEvent,
        DailyLevelOffPathEvent,
    }

    public static bool IsEventsParsed => instance != null;

    /// <summary>Takes over what the SDK has fetched meanwhile.</summary>
    public static void UpdateParsingOfLocalEvents()
    {
        KZGameEvents.ApplyLocalUpdates();
        EventsParsed.Broadcast();
    }

    public static void Add(EventBase liveEvent) => instance!.events.Add(liveEvent);

    /// <summary>Also one whose time is over.</summary>
    public static EventBase? GetEvent(EventType type) =>
        instance == null ? null : instance.events.Find(candidate => candidate.GetEventType() == type);

    public static EventBase? GetFirstActiveEvent(EventType type) =>
        instance == null ? null : instance.events.Find(candidate => candidate.GetEventType() == type && candidate.IsActive());

    public static EventBase? GetFirstStarted(EventType type) =>
        instance == null ? null : instance.events.Find(candidate => candidate.GetEventType() == type && !candidate.HasExpired);

    protected override void OnCreated() => instance = this;

    public abstract class EventBase(int id, KZBaseGameEvent gameEvent)
    {
        public int Id => id;

        /// <summary>Holds the files of its levels.</summary>
        public KZBaseGameEvent GameEvent => gameEvent;

        /// <summary>By their numbers within the event.</summary>
        public SortedDictionary<int, EventLevelData> Levels { get; } = [];

        public virtual DateTime StartDate => default;

        public virtual DateTime EndDate => DateTime.MaxValue;

        public bool HasExpired => WallClock.UtcNow > EndDate;

        public virtual int UnlockLevel => 0;

        public virtual bool RequiresRegionNode => false;

        public virtual bool IsEventCompleted() => false;

        public virtual void OnRegionNodeIconInserted()
        {
        }

        public abstract EventType GetEventType();

        public abstract bool IsActive();
    }
}

/// <summary>An event that tells the player of itself on the map.</summary>
public abstract class EventBaseAnnouncable(int id, KZBaseGameEvent gameEvent) : LimitedTimeEventAssistant.EventBase(id, gameEvent)
{
    public int EventIconPriority => RegionManager.GetFlowPriority(MapFlowPriorityType.EventIconUpdate);
}

/// <summary>No event has an announcement yet.</summary>
public static class EventAnnouncementsManager
{
    public static void ShowEventAnnouncement(LimitedTimeEventAssistant.EventType type, Action? onComplete) => onComplete?.Invoke();
}

/// <summary>One level of an event.</summary>
/// <param name="Key">The path of its file in the event's content; in a tournament the number of a level of the map.</param>
/// <param name="binaryName">For the log.</param>
public sealed record EventLevelData(string Key, string binaryName = "");

/// <summary>An event that collects one kind of charm in levels of the map.</summary>
public interface ICharmBraceletEvent
{
    /// <summary>"piece_bean" and the like; empty for a level that is no part of the event.</summary>
    string ActiveCharmForLevel(int level);
}

/// <summary>An event that tells the player in a screen of its own that no moves are left.</summary>
public interface IOutOfMovesSkin
{
    AssetByGuidBundleReference GetOomSureUI();
}
