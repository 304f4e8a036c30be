namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>What a prediction was asked and what it answered, for those who train it.</summary>
public sealed record DebugAnalyticsEventInfo(string Entity, string Environment, string Data);
