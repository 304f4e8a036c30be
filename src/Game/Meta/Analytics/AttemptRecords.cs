namespace Game;

/// <summary>An attempt is decided.</summary>
/// <param name="PathID">1 on the map, 0 in an event.</param>
public sealed record LevelEnd_EventData(int AttemptsOnLevel, int PathID, int MovesRemaining, int LevelPassed)
    : AnalyticsRecord(EventActionType.End);

/// <summary>The player has pressed the button that gives a level up, and may still think better of it.</summary>
/// <param name="PathID">1 on the map, 0 in an event.</param>
public sealed record LevelQuitButton_EventData(int AttemptsOnLevel, int PathID) : AnalyticsRecord(EventActionType.Request);

/// <summary>An attempt has used its last move.</summary>
public sealed record OutOfMoves_EventData(int AttemptsOnLevel, int pathID) : AnalyticsRecord(EventActionType.View);

public sealed record MovesPurchasedEventArgs(int Cost) : AnalyticsRecord(EventActionType.Buy);

/// <summary>A video was declined or begun, or its reward collected.</summary>
public sealed record AdActionEventArgs(EventActionType EventActionType, string AdSource, bool AdAccepted, RewardData? PotentialReward)
    : AnalyticsRecord(EventActionType);

/// <summary>The player has joined a live event.</summary>
public sealed record GameEventStart_EventData(int EventID, string EventType) : AnalyticsRecord(EventActionType.Start);
