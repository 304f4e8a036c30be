namespace Game;

public sealed record GameInviteEventArgs(long? CurrentUserFbId, string? RequestIds) : AnalyticsEventArgs;

/// <summary>The game was opened from a friend's invitation.</summary>
public sealed class GameInviteAcceptedEventMonitor() : GlimmerholdEventMonitor<GameInviteEventArgs>(130, "")
{
    /// <summary>In spite of its name, 1 for those who have played before.</summary>
    public static int NewUserCode => (KZApi.IsInit && KZTelemetry.TotalSessionsPlayed > 1).ToCode();
}
