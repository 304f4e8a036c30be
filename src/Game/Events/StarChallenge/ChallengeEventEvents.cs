namespace Game;

/// <summary>What the meter of a challenge says while it fills.</summary>
public static class ChallengeEventEvents
{
    public static readonly EventKey OnTargetValueChanged = new("ChallengeEventEvents.OnTargetValueChanged");

    /// <summary>It has passed the end of an interval, or several: pay now.</summary>
    public static readonly EventKey OnRewardGranted = new("ChallengeEventEvents.OnRewardGranted");

    public static readonly EventKey OnMeterAnimatingStart = new("ChallengeEventEvents.OnMeterAnimatingStart");
    public static readonly EventKey OnMeterAnimatingFinished = new("ChallengeEventEvents.OnMeterAnimatingFinished");
    public static readonly EventKey OnMeterShowCloseButtons = new("ChallengeEventEvents.OnMeterShowCloseButtons");
}
