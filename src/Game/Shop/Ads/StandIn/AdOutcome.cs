namespace SharedCore;

/// <summary>What the network that stands in for a real one does with the ads that it is asked for.</summary>
public enum AdOutcome
{
    /// <summary>It tells its story, and the player watches or skips it.</summary>
    Story,

    /// <summary>Watched to the end within a few frames, with nothing to see.</summary>
    Rewarded,

    /// <summary>Skipped within a few frames, with nothing to see.</summary>
    Skipped,

    /// <summary>Every load fails.</summary>
    NoFill,

    /// <summary>Loads do not end until another outcome is chosen.</summary>
    SlowLoad,

    FailureToShow,

    /// <summary>It takes the request to show an ad, and is never heard of again.</summary>
    Silence,

    /// <summary>The device has no connection.</summary>
    Offline,

    /// <summary>It does not even start until another outcome is chosen, so that no ad is ever offered.</summary>
    Absent,
}
