namespace Game;

public sealed record LeagueEventActionEventArgs(LimitedTimeEventAssistant.EventBase EventData, int? LeagueChange, int? PreviousLeague) : AnalyticsEventArgs;

/// <summary>A tournament moves the player to another league.</summary>
public sealed class LeagueEventMonitor() : GlimmerholdEventMonitor<LeagueEventActionEventArgs>(120, "League");
