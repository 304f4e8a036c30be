using ChallengeSystem;

namespace Game;

/// <content>How long a timed challenge still lasts.</content>
public sealed partial class ChallengeBarFill
{
    private const string TimeIsUp = "00:00:00";

    [Content]
    private Text? timerText;

    /// <summary>None where the text needs no ground of its own.</summary>
    [Content]
    private SceneObject? timerPlate;

    private Routine? currentTimer;

    public void InitTimer()
    {
        if (timerText == null)
            return;
        StopTimer();
        timerText.Value = "";

        // One that is over waits for its claim, however long that takes.
        if (chal is TimedChallenge timed && (!timed.IsClosed || timed is ComingSoonTimedChallenge) && IsActiveAndEnabled)
            currentTimer = StartRoutine(CountDown(timed));
        if (timerPlate != null)
            timerPlate.Active = currentTimer != null;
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

    private IEnumerator<Wait> AskForNext()
    {
        yield return Wait.Seconds(1);
        TimedChallengeProvider.RefreshTimedChallenges.Broadcast();

        // A challenge that is new has brought a bar of its own.
        if (this != null)
            ShowProgress(0);
    }

    private IEnumerator<Wait> CountDown(TimedChallenge timed)
    {
        while (true)
        {
            timerText!.Value = GetDurationToDisplay(timed);
            if (timerText.Value == TimeIsUp)
                yield break;
            yield return Wait.Seconds(1);
        }
    }
}
