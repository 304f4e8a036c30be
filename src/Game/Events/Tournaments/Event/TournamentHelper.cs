namespace Game;

public static class TournamentHelper
{
    /// <summary>The part of a ladder in which the player competes now; none while they take part in no tournament.</summary>
    public static string? GetFirstActiveTournamentSegment() => LiveEventReports.All<ITournamentReport>()
        .Select(static tournament => tournament.SegmentId)
        .FirstOrDefault(static segment => segment != null);
}
