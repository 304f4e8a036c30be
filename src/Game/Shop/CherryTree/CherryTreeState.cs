namespace Game;

/// <summary>Today's harvests, and the period in which that count holds.</summary>
public partial class CherryTreeState
{
    public int HarvestsToday;
    public bool SeenCallout;
    public DateTime LastClaimTimeLocal;
    public DateTime EventStartServerUTC;

    /// <summary>Local time, despite its name.</summary>
    public DateTime EventStartLocalUTC;

    public DateTime EventStartTime;
    public DateTime EventEndTime;

    /// <summary>This device's clock less the server's: the zone and whatever the clock is off by.</summary>
    public TimeSpan LocalTimeZoneOffset { get; set; }
}
