using System;

namespace Game.Tests;

/// <summary>An event that reports eight new tokens at the first request, and thirty points until they are reset.</summary>
public sealed class Fair()
    : LimitedTimeEventAssistant.SimpleEvent(79, LimitedTimeEventAssistant.EventType.BadgeCollectionTournament, TimeSpan.FromDays(1)), ITokenReport, ITournamentReport
{
    private int tokens = 8, extraPoints = 30;

    public override bool IsActive => true;

    public int? TokenBalance => null;

    public string? SegmentId => null;

    public int ConsumeRecentTokenChange()
    {
        var change = tokens;
        tokens = 0;
        return change;
    }

    public bool TryGetTotalPointsEarned(bool levelWon, out int type, out int points) => TryGetDataExtraPointsEarned(out type, out points);

    public bool TryGetDataExtraPointsEarned(out int type, out int points)
    {
        type = 4;
        points = extraPoints;
        return points > 0;
    }

    public void ResetExtraPointsEarned() => extraPoints = 0;
}
