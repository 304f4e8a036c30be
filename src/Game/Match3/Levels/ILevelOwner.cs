using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>What a level asks of whoever brings levels of its own beside those of the map.</summary>
public interface ILevelOwner
{
    int Id { get; }

    /// <summary>Holds the files of the levels that name no other holder.</summary>
    KZBaseGameEvent GameEvent { get; }

    /// <summary>By their numbers within the event.</summary>
    SortedDictionary<int, EventLevelData> Levels { get; }

    EventType GetEventType();
}

/// <summary>Knows all owners. Where a scene has no such service, there are only the levels of the map.</summary>
public interface ILevelOwners
{
    ILevelOwner? FindActive(EventType type);

    /// <summary>Also one whose time is over.</summary>
    ILevelOwner? Find(EventType type);
}

/// <summary>One level of an event.</summary>
/// <param name="Key">The path of its file in the event's content; in a tournament the number of a level of the map.</param>
/// <param name="Config">Holds the file.</param>
/// <param name="binaryName">For the log.</param>
public sealed record EventLevelData(string Key, KZBaseGameEvent? Config = null, string binaryName = "");
