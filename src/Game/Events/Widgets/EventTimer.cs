namespace Game;

/// <summary>Counts down to an event's end: in days while that is far, then to the second.</summary>
public class EventTimer : EventDependUI
{
    private const string _zeroTimerString = "00:00:00";
    private const string DaysKey = "LTLE_TIMER_MORE";

    public int HoursForDayCountText = 48;

    [TextKey]
    public string MultipleDaysLocalizationString = DaysKey;

    /// <summary>The label is left as it is.</summary>
    public bool DisableTimer;

    /// <summary>Without it nothing is shown or hidden.</summary>
    public bool IsSetObjectActive = true;

    /// <summary>Without one, the text called Timer below it.</summary>
    [Content]
    private Text? timerLabel;

    private bool tryFindOnce;
    private (int Days, string Key, string Text) lastDays = (-1, "", "");

    /// <summary>For screens that keep the time themselves.</summary>
    public void ManualInitTimerTime(TimeSpan timeRemaining) => UpdateTimerLabel(GetConvertedTimerString(timeRemaining));

    public string GetConvertedTimerString(TimeSpan timeRemaining) => ToTimerString(timeRemaining, DaysKey);

    public string GetShortConvertedTimerString(TimeSpan timeRemaining) => ToTimerString(timeRemaining, "SC_ENDSIN_TIMER_MULTIPLE");

    protected override void OnEnabled()
    {
        base.OnEnabled();
        this.Hear(REFRESH_EVENT_TIMER, OnRefresh);
    }

    protected override void OnTimerUpdate(TimeSpan timeRemaining) => UpdateTimerLabel(ToTimerString(timeRemaining, MultipleDaysLocalizationString));

    protected override void OnFinished() => UpdateTimerLabel(_zeroTimerString);

    protected override void SetVisible(bool state)
    {
        if (IsSetObjectActive)
            base.SetVisible(state);
    }

    private void OnRefresh(LimitedTimeEventAssistant.EventType type)
    {
        if (type == EventType)
            DoInit();
    }

    private string ToTimerString(TimeSpan timeRemaining, string daysKey)
    {
        if (timeRemaining <= TimeSpan.Zero)
            return _zeroTimerString;
        if (timeRemaining.TotalHours <= HoursForDayCountText)
            return string.Create(CultureInfo.InvariantCulture, $"{(int)timeRemaining.TotalHours}:{timeRemaining.Minutes:00}:{timeRemaining.Seconds:00}");

        var days = (int)MathF.Ceiling((float)timeRemaining.TotalDays);
        if ((days, daysKey) != (lastDays.Days, lastDays.Key))
            lastDays = (days, daysKey, Texts.Has(daysKey) ? Texts.Get(daysKey).Replace("{[DAY_COUNT]}", days.ToString(CultureInfo.InvariantCulture)) : "");
        return lastDays.Text;
    }

    private void UpdateTimerLabel(string text)
    {
        if (DisableTimer)
            return;
        if (timerLabel == null && !tryFindOnce)
            (timerLabel, tryFindOnce) = (GetComponentsInChildren<Text>(includeInactive: true).Find(static label => label.SceneObject.Name == "Timer"), true);
        if (timerLabel != null)
            timerLabel.Value = text;
    }
}
