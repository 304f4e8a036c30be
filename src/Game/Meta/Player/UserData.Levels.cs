using System;
using System.Collections.Generic;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>What the player has done in levels.</summary>
public partial class UserData
{
    public Dictionary<int, int> Stars { get; set; } = [];

    public Dictionary<int, int> Scores { get; set; } = [];

    /// <summary>By the event's id and the level's number.</summary>
    public Dictionary<int, Dictionary<int, Score>> EventScores { get; set; } = [];

    /// <summary>The highest level that may be played, by the event's id.</summary>
    public Dictionary<int, int> LTLEProgress { get; set; } = [];

    public int GamesPlayed { get; set; }

    public Dictionary<int, int> GamesPlayedPerLevel { get; set; } = [];

    public Dictionary<EventType, Dictionary<int, int>> GamesPlayedPerEventLevel { get; set; } = [];

    public Dictionary<int, int> WinCountPerLevel { get; set; } = [];

    public Dictionary<EventType, Dictionary<int, int>> WinCountPerEventLevel { get; set; } = [];

    public int LastLevelPlayedId { get; set; }

    public int LastLevelPlayedVersion { get; set; }

    public EventType LastLevelPlayedEventType { get; set; } = EventType.OTHER;

    public int LevelsLeftOnMainPath { get; set; }

    /// <summary>The fewest lives with which a level has ended.</summary>
    public int MinLivesDevice { get; set; } = 5;

    public ContextCoffer Context { get; set; } = new();

    public int GetStarCount(int level) => Stars.GetValueOrDefault(level);

    public void SetStarCount(int level, int stars) => Stars[level] = stars;

    public int GetScore(int level) => Scores.GetValueOrDefault(level);

    public void SetScore(int level, int score) => Scores[level] = score;

    public Score GetEventScore(int eventId, int level) => EventScores.GetValueOrDefault(eventId)?.GetValueOrDefault(level) ?? default;

    public int GetStarsForEventLevel(int eventId, int level) => GetEventScore(eventId, level).stars;

    public void SetEventScore(int eventId, int level, int score, int stars)
    {
        EventScores.TryAdd(eventId, []);
        EventScores[eventId][level] = new Score(score, stars);
    }

    public readonly record struct Score(int score, int stars);

    /// <summary>How the player is getting on, as seen on this machine.</summary>
    public class ContextCoffer
    {
        public int TotalGamesPlayed_Player;
        public int LastLevelPlayed_Player;
        public DateTime LastLevelPlayedTimestamp;

        public int GamesAtHighestLevel_Player;
        public int HighestLevelFails_Player;
        public int DaysAtHighestLevel_Player;

        /// <summary>In local time, since days are counted as the player sees them.</summary>
        public DateTime DaysAtHighestLevelStart;

        /// <summary>0 as long as no new level was lost.</summary>
        public int FirstLevelFailed_Player;
        public int lastLevelFailedNumber;

        public bool AtEndOfContent_Player;
        public DateTime EndOfContentReachedDate_Player;
    }
}
