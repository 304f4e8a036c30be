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

    /// <summary>This device's clock minus the server's: the time zone, and any error of the device's clock.</summary>
    public TimeSpan LocalTimeZoneOffset { get; set; }
}
