namespace Game;

/// <summary>What the session writes down about an attempt.</summary>
public partial class SessionAssistant
{
    /// <summary>The attempt has taken its life.</summary>
    private bool isCounted;

    /// <summary>The id of the last booster that the player brought onto the board; 0 for none.</summary>
    [Runtime]
    public int CRBUsedOnTheBoard { get; set; }

    [Runtime]
    public int CRBUsedAmount { get; set; }

    [Runtime]
    public int CRBColorBombsActive { get; set; }

    [Runtime]
    public int CRBLineClearsActive { get; set; }

    [Runtime]
    public int CRBEnchantementPotionsActive { get; set; }

    /// <summary>At this level, with the present one, which may not count yet, and which the beginning of the next tournament may have wiped out.</summary>
    public int AttemptsOnLevel => Math.Max(1, ApiManager.Instance.GetGamesPlayedCount(LevelNumber, Level.CurrentEventType) + (isCounted ? 0 : 1));

    /// <summary>Flows work out what the level can add to their challenges, before its first page promises that.</summary>
    public void ReportLevelStart() => KZLocalEventsGenerated.SubmitLevelStart_Event(new()
    {
        AttemptsOnLevel = AttemptsOnLevel,
        PathID = Level.ProgressionIsMainPath().ToCode(),
        PaysLikePath = Level.PaysLikePath.ToCode(),
    });

    private void BeginStatistics()
    {
        Match3Count = Match4Count = MatchTlCount = Match5Count = DirectMatchCount = CascadeMatchCount = ShuffleCount = 0;
        CRBUsedOnTheBoard = CRBUsedAmount = CRBColorBombsActive = CRBLineClearsActive = CRBEnchantementPotionsActive = 0;
        var attempt = GameplayData.Instance;
        attempt.Clear();
        attempt.LevelId = LevelNumber;
        attempt.AlreadyEarnedStarCount = Level.GetStoredStars(LevelNumber);
        if (LevelNumber < GetNewestLevel())
            attempt.LevelCompletionState = LevelCompletionState.CompletedPriorToCurrentGame;
        if (!Level.ProgressionIsMainPath() && Level.CurrentEvent == null)
            Log.Error("No event found for level progression type:" + Level.CurrentProgressionType);
    }

    private static int GetNewestLevel() =>
        Level.ProgressionIsMainPath() ? ApiManager.Instance.CurrentLevel
        : Level.ActiveEvent is { } liveEvent ? ApiManager.Instance.GetLTLECurrentLevel(liveEvent.Id)
        : 0;

    private void ReportLevelEnd()
    {
        GameplayData.Instance.TakenMovesCount = MovesTaken;
        GameplayData.Instance.RemainingMovesCount = movesCount;
        KZLocalEventsGenerated.SubmitLevelEnd_Event(new()
        {
            AttemptsOnLevel = AttemptsOnLevel,
            PathID = Level.ProgressionIsMainPath().ToCode(),
            MovesRemaining = movesCount,
            LevelPassed = (gameOverState == GameOverState.Succeeded).ToCode(),
        });
    }

    /// <summary>A win is told to analysts with its dialog, and its fireworks may be closed away.</summary>
    protected override void OnQuit()
    {
        if (gameOverState != GameOverState.Succeeded || AnalyticsAssistant.Instance.Monitors.OfType<LevelEventMonitor>().FirstOrDefault() is not { } attempt)
            return;
        PopulateEndingGameplayDatas(isSessionSucceeded: true);
        attempt.ReactToLevelEnd(isWon: true);
    }

    private void PopulateEndingGameplayDatas(bool isSessionSucceeded)
    {
        CalculateScore();
        var attempt = GameplayData.Instance;
        attempt.Score = score;
        attempt.SetCurrentLevelStateData();
        if (IsPlayingExpiredEvent())
        {
            // Nothing is kept of it, but the player sees what he has done.
            attempt.EarnedStarCount = isSessionSucceeded ? GetStarsForAttemptCount(AttemptsOnLevel) : 0;
            return;
        }

        attempt.EarnedStarCount = Level.GetStoredStars(LevelNumber);
        attempt.IncrementalEarnedStarCount = Math.Max(0, attempt.EarnedStarCount - attempt.AlreadyEarnedStarCount);
        attempt.LevelPassed = isSessionSucceeded ? 1 : 0;
        attempt.LevelCompletionState = isSessionSucceeded ? LevelCompletionState.CompletedOnCurrentGame : LevelCompletionState.NotCompleted;
        attempt.MatchThreeCount = Match3Count;
        attempt.MatchFourCount = Match4Count;
        attempt.MatchTLCount = MatchTlCount;
        attempt.MatchFiveCount = Match5Count;
        attempt.DirectSwapMatchCount = DirectMatchCount;
        attempt.CascadeMatchCount = CascadeMatchCount;
        attempt.BoardShuffleCount = ShuffleCount;
        attempt.CRBActivatedOnLevel = CRBUsedOnTheBoard != 0 ? CRBUsedOnTheBoard : null;
        attempt.CRBUsedAmount = CRBUsedAmount;
        attempt.CRBColorBombActive = CRBColorBombsActive;
        attempt.CRBLineClearActive = CRBLineClearsActive;
        attempt.CRBEnchantmentPotionActive = CRBEnchantementPotionsActive;
    }
}
