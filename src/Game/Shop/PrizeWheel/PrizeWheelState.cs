namespace Game;

/// <summary>Today's spins, and the days in a row with one.</summary>
public partial class PrizeWheelState
{
    public int ResetAtHour = 4;
    public int SpinsToday;
    public DateTime LastSpinLocalTime;
    public DateTime SpinPeriodStartServerUTC;

    /// <summary>Local time, despite its name.</summary>
    public DateTime SpinPeriodStartLocalUTC;

    public DateTime SpinPeriodStartTime;
    public DateTime SpinPeriodEndTime;
    public DateTime DailyStreakEndTime;
    public DateTime DailyStreakIncreaseTIme;
    public int DailyStreak;

    /// <summary>This device's clock minus the server's.</summary>
    public TimeSpan LocalTimeZoneOffset { get; set; }

    public virtual int SpinsAllowedPerDay => 1;
}

public class PrizeWheelAssistantUserData : UserDataFilter
{
    public List<string> WheelTierUpgradeIds => _userData!.WheelTierUpgradeIds;
}
