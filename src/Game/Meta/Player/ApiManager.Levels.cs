using System.Collections.Generic;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>How often levels were played and won. Those of each kind of event are counted apart from those of the map.</summary>
public sealed partial class ApiManager
{
    public int GetGamesPlayedCount(int levelId, EventType eventType) =>
        Counts(UserData.GamesPlayedPerLevel, UserData.GamesPlayedPerEventLevel, eventType).GetValueOrDefault(levelId);

    public void IncrementGamesPlayedCount(int levelId, EventType eventType) =>
        Counts(UserData.GamesPlayedPerLevel, UserData.GamesPlayedPerEventLevel, eventType)[levelId] = GetGamesPlayedCount(levelId, eventType) + 1;

    public int GetLevelWinCount(int levelId, EventType eventType) =>
        Counts(UserData.WinCountPerLevel, UserData.WinCountPerEventLevel, eventType).GetValueOrDefault(levelId);

    public void IncrementLevelWinCount(int levelId, EventType eventType) =>
        Counts(UserData.WinCountPerLevel, UserData.WinCountPerEventLevel, eventType)[levelId] = GetLevelWinCount(levelId, eventType) + 1;

    /// <summary>The highest level of an event that the player may play.</summary>
    public int GetLTLECurrentLevel(int LTLEId) => UserData.LTLEProgress.GetValueOrDefault(LTLEId, 1);

    public void SetLTLECurrentLevel(int LTLEId, int levelId) => UserData.LTLEProgress[LTLEId] = levelId;

    private static Dictionary<int, int> Counts(
        Dictionary<int, int> onMap, Dictionary<EventType, Dictionary<int, int>> inEvents, EventType eventType)
    {
        if (eventType == EventType.OTHER)
            return onMap;
        inEvents.TryAdd(eventType, []);
        return inEvents[eventType];
    }
}
