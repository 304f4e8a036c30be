using System;
using System.Linq;
using Vandrel.KZ;

namespace Game;

/// <summary>What the SDK and the profile say about events.</summary>
public partial class LimitedTimeEventAssistant
{
    public static string ParseEventType(KZBaseGameEvent gameEvent) =>
        gameEvent.TryGetString("event_type", out var name, "") ? name! : nameof(EventType.OTHER);

    /// <summary>A kind that this version does not know is <see cref="EventType.OTHER"/>.</summary>
    public static EventType TypeOf(KZBaseGameEvent gameEvent) =>
        Enum.TryParse(ParseEventType(gameEvent), out EventType type) && Enum.IsDefined(type) ? type : EventType.OTHER;

    public static partial class LocalEvents
    {
        /// <summary>Forgets tournaments that have been over for as long as they lasted.</summary>
        public static void CleanLeaderboardData()
        {
            var tournaments = ApiManager.Instance.UserData.leaderboardEventProgress;
            var stale = tournaments.Keys.Where(id => !IsKnown(id) && IsLongOver(tournaments[id])).ToList();
            stale.ForEach(id => tournaments.Remove(id));
            if (stale.Count > 0)
                ApiManager.Instance.SaveLocal();
        }

        private static bool IsKnown(int id) =>
            (instance != null && instance.events.Exists(liveEvent => liveEvent.Id == id))
            || KZGameEvents.GameEvents.Exists(gameEvent => gameEvent.Id == id)
            || KZGameEvents.PastDueGameEvents.Exists(gameEvent => gameEvent.Id == id);

        private static bool IsLongOver(UserData.LeaderboardEventProgressData tournament) =>
            KZTime.ReliableUtcNow - tournament.End >= tournament.End - tournament.Start;
    }
}
