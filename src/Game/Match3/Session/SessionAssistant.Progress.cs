using System;
using Engine;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>What a win or a loss changes for the player. A replay never takes away what was earned before.</summary>
public partial class SessionAssistant
{
    [Runtime]
    public bool LastLevelAttemptSuccessful { get; private set; }

    [Runtime]
    public LevelProfile? LastSuccessfulLevel { get; private set; }

    /// <summary>The attempt is at the newest level of the map.</summary>
    public bool IsAtHighestLevel => Level.ProgressionIsMainPath() && LevelNumber == ApiManager.Instance.CurrentLevel;

    private static bool IsClimbing => Level.CurrentProgressionType is ProgressionType.CloudyClimb or ProgressionType.SkinnableCloudyClimb;

    /// <summary>Compares numbers only; the level may be one of an event.</summary>
    public static bool IsUserPlayingCurrentMaxLevel() => LevelProfile.Main?.level == ApiManager.Instance.CurrentLevel;

    /// <summary>The level's event has ended meanwhile: nothing of the attempt is kept.</summary>
    public static bool IsPlayingExpiredEvent() => !Level.ProgressionIsMainPath() && Level.ActiveEvent == null;

    private void RecordWin()
    {
        Preferences.Set("FirstPass", 1);
        if (Level.ProgressionIsMainPath())
            YouWinForMainMap();
        else if (Level.ActiveEvent is { } liveEvent)
            YouWinForEvent(liveEvent);
        if (RegionManager.HasInstance())
            ApiManager.Instance.UserData.LevelsLeftOnMainPath = RegionManager.Instance.TotalLevelsCount() - (ApiManager.Instance.CurrentLevel - 1);
        ApiManager.Instance.Save();
    }

    private void RecordLoss()
    {
        NoteLives();
        if (!IsAtHighestLevel)
            return;
        var context = ApiManager.Instance.UserData.Context;
        context.HighestLevelFails_Player++;
        context.lastLevelFailedNumber = LevelNumber;
        if (context.FirstLevelFailed_Player == 0)
            context.FirstLevelFailed_Player = LevelNumber;
        ApiManager.Instance.SaveLocal(waitForEndOfFrame: true);
    }

    private void YouWinForMainMap()
    {
        var player = ApiManager.Instance.UserData;
        var stars = GetStarsForLevelAttempt(LevelNumber, EventType.OTHER);
        var isNew = IsAtHighestLevel;
        if (isNew)
        {
            BeginNextHighestLevel(player.Context);
            Glimmerhold.OnNewLevelPassedEvent_Bool.Broadcast(true);
        }

        player.SetScore(LevelNumber, Beat(player.GetScore(LevelNumber)));
        player.SetStarCount(LevelNumber, Math.Max(stars, player.GetStarCount(LevelNumber)));
        Glimmerhold.OnStarsGained?.Invoke(stars, true);
        if (isNew)
            ApiManager.Instance.CurrentLevel++;
        Glimmerhold.OnStarsGainedPostCurrentLevelIncrement?.Invoke(stars, true);
        AnnounceWin();
        SessionAssistantEvents.CheckGamePlayChallengeProgress.Broadcast();
        NoteLives();
    }

    private void YouWinForEvent(LimitedTimeEventAssistant.EventBase liveEvent)
    {
        var stars = GetStarsForLevelAttempt(LevelNumber, liveEvent.GetEventType());

        // A tournament keeps its own books.
        if (Level.CurrentProgressionType != ProgressionType.RoyalTournament)
        {
            var best = ApiManager.Instance.UserData.GetEventScore(liveEvent.Id, LevelNumber);
            ApiManager.Instance.UserData.SetEventScore(liveEvent.Id, LevelNumber, Beat(best.score), Math.Max(stars, best.stars));
        }

        if (IsClimbing || (Level.CurrentProgressionType == ProgressionType.SkinnableLimitedTimeLevelEvent && LevelNumber == GetNewestLevel()))
        {
            ApiManager.Instance.SetLTLECurrentLevel(liveEvent.Id, LevelNumber + 1);
            LTLEMapUI.PlayProgress = true;
        }

        AnnounceWin();
        Glimmerhold.OnNewOPELevelPassedEvent_ProgressionType.Broadcast(Level.CurrentProgressionType);
        Glimmerhold.OnStarsGained?.Invoke(stars, false);
    }

    /// <summary>The best score from now on.</summary>
    private int Beat(int best)
    {
        GameplayData.Instance.IsRecord = best > 0 && score > best;
        return Math.Max(score, best);
    }

    private void BeginNextHighestLevel(UserData.ContextCoffer context)
    {
        context.DaysAtHighestLevel_Player = 1;
        context.DaysAtHighestLevelStart = WallClock.Now;
        context.GamesAtHighestLevel_Player = context.HighestLevelFails_Player = 0;
        var isAtEnd = LevelNumber == RegionManager.Instance.TotalLevelsCount();
        if (isAtEnd && !context.AtEndOfContent_Player)
            context.EndOfContentReachedDate_Player = WallClock.UtcNow;
        context.AtEndOfContent_Player = isAtEnd;
    }

    private void AnnounceWin()
    {
        LastLevelAttemptSuccessful = true;
        LastSuccessfulLevel = LevelProfile.Main;
        Glimmerhold.OnLevelPassed?.Invoke(LevelNumber, Level.ProgressionIsMainPath());
        Glimmerhold.OnLevelPassedDetailed?.Invoke(LevelProfile.Main!);
    }

    private static void NoteLives() => ApiManager.Instance.UserData.MinLivesDevice = Math.Min(ApiManager.Instance.UserData.MinLivesDevice, ApiManager.Instance.Lives);
}
