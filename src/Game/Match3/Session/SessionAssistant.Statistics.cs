using System;
using Engine;

namespace Game;

/// <summary>What the session writes down about an attempt.</summary>
public partial class SessionAssistant
{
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

    private void BeginStatistics(LevelProfile level)
    {
        Match3Count = Match4Count = MatchTlCount = Match5Count = DirectMatchCount = CascadeMatchCount = ShuffleCount = 0;
        CRBUsedOnTheBoard = CRBUsedAmount = CRBColorBombsActive = CRBLineClearsActive = CRBEnchantementPotionsActive = 0;
        var attempt = GameplayData.Instance;
        attempt.Clear();
        attempt.LevelId = level.level;
        attempt.AlreadyEarnedStarCount = ApiManager.UserData.GetStarCount(level.level);
        if (level.level < ApiManager.CurrentLevel)
            attempt.LevelCompletionState = LevelCompletionState.CompletedPriorToCurrentGame;
    }

    private void CountMoves()
    {
        GameplayData.Instance.TakenMovesCount = MovesTaken;
        GameplayData.Instance.RemainingMovesCount = movesCount;
    }

    private void PopulateEndingGameplayDatas(bool isSessionSucceeded)
    {
        CalculateScore();
        var attempt = GameplayData.Instance;
        attempt.Score = score;
        attempt.EarnedStarCount = ApiManager.UserData.GetStarCount(attempt.LevelId);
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
        attempt.SetCurrentLevelStateData();
    }
}
