namespace Game;

/// <summary>Explains the streak, and leads into the next level or to the video that starts one.</summary>
public sealed class SunshineStreakDialog : DialogPanel
{
    public const string DialogName = "StreakEventPopup";

    [Required]
    public AssetByGuidSpawnObject GuidObjectSpawner;

    [Required]
    public Text DescripText;

    /// <summary>Only puts times into words.</summary>
    [Required]
    public EventTimer evt;

    public SunshineStreakRV? streakRV;
    public string numberPattern = "{0}";

    [TextKey]
    public string TextKeyStreakGoOn = "";

    [TextKey]
    public string streakTimerKey = "";

    public string localizedStreakTimerKey = "Sunshine Streak ends in {0}";

    private SunshineWindow? sunny;

    public static void Show(SunshineStreakEvent? activeEvent, Action? sequenceComplete) => UIAssistant.main.ShowDialog(DialogName, activeEvent, sequenceComplete);

    /// <summary>The wins in a row, also beyond the last tier.</summary>
    public static int GetStreakCount() => SunshineStreakEvent.Active?.GetCollectedVisual() ?? 0;

    public override void ShowScreen(object?[] input)
    {
        if (input is [_, Action callback, ..])
            onClosed = callback;
    }

    public void OnLetsGoPressed()
    {
        UIAssistant.main.RemoveDialogFromStack(DialogName);
        AudioAssistant.Shot("UIButton", interval: 5);
        Level.LoadAndStartMainMapLevel(ApiManager.Instance.CurrentLevel, retry: false);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (sunny == null)
            sunny = SunshineWindow.LoadFlavourArea(GuidObjectSpawner);
        if (streakRV != null)
            streakRV.OnSetupStreakRV(sunny);
        StartRoutine(PumpEventTimer());
    }

    private IEnumerator<Wait> PumpEventTimer()
    {
        if (sunny != null && SunshineStreakEvent.Active is { } shown)
            sunny.InitAnims(shown.CurrentStreak);
        while (SunshineStreakEvent.Active is { } streak)
        {
            DescripText.Value = CheckStreakText(streak);
            yield return Wait.Seconds(1);
        }
    }

    private string CheckStreakText(SunshineStreakEvent streak)
    {
        if (streak.GetCollectedVisual() == 0)
            return Texts.Get(TextKeyStreakGoOn);
        var words = streakTimerKey.Length == 0 ? localizedStreakTimerKey : Texts.Has(streakTimerKey) ? Texts.Get(streakTimerKey) : "";
        return words.Length == 0 ? "Streak oops !" : words.Replace(numberPattern, evt.GetConvertedTimerString(streak.TimeLeft));
    }
}
