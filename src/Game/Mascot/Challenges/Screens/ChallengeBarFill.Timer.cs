using ChallengeSystem;

namespace Game;

/// <content>How long a timed challenge still lasts.</content>
public sealed partial class ChallengeBarFill
{
    private const string TimeIsUp = "00:00:00";

    [Content]
    private Text? timerText;

    private Routine? currentTimer;

    public void InitTimer()
    {
        if (timerText == null)
            return;
        StopTimer();
        timerText.Value = "";
        if (chal is TimedChallenge timed && IsActiveAndEnabled)
            currentTimer = StartRoutine(CountDown(timed));
    }

    /// <summary>When there is none left, the provider is asked for what comes next.</summary>
    public string GetDurationToDisplay(TimedChallenge tc)
    {
        var seconds = (int)Math.Ceiling(tc.DurationRemaining.TotalSeconds);
        SetRedTimerText(tc is not ComingSoonTimedChallenge && IsExpiring(seconds));
        if (seconds > 0)
            return Utility.SecondsToTimeCode(seconds, includeHour: true);
        StopTimer();
        if (timerText != null)
            timerText.Value = TimeIsUp;
        StartRoutine(AskForNext());
        return TimeIsUp;
    }

    public void StopTimer()
    {
        currentTimer?.Stop();
        currentTimer = null;
    }

    private static IEnumerator<Wait> AskForNext()
    {
        yield return Wait.Seconds(1);
        TimedChallengeProvider.RefreshTimedChallenges.Broadcast();
    }

    private IEnumerator<Wait> CountDown(TimedChallenge timed)
    {
        while ((timerText!.Value = GetDurationToDisplay(timed)) != TimeIsUp)
            yield return Wait.Seconds(1);
    }
}
