namespace Game;

/// <summary>The season of this release, and the numbers under which the profile keeps its levels.</summary>
public class SEM : MonoSingleton<SEM>
{
    private const int BeforeFirstLevel = 10000;

    public Event currentEvent = Event.Halloween;

    /// <summary>The map is to tell the player of the season.</summary>
    [Runtime]
    public bool IsToBeAnnounced;

    public enum Event
    {
        Halloween = 1,
        Winter,
        ValentinesDay,
        Spring,
        Summer,
        Olympics,
        Halloween1,
    }

    public static int GetLevelCount(Event type) => type == Event.ValentinesDay ? 10 : 15;

    /// <summary>The season's word in the terms of reminders.</summary>
    public string GetCurrentEventLNCode() => currentEvent.ToString().ToUpperInvariant();

    public bool IsDateInEventPeriod(int timestamp) => SessionsDaysPlanningTracking.Instance.CheckSeasonalEvent(timestamp);

    public int GetLevelCount() => GetLevelCount(currentEvent);

    /// <summary>Each season goes on counting where the one before it stopped.</summary>
    public int GetGlobalLevelId(int seLevelId) =>
        BeforeFirstLevel + Enum.GetValues<Event>().Where(season => season < currentEvent).Sum(GetLevelCount) + seLevelId;
}
