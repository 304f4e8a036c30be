using static Vandrel.KZ.KZTraitsGenerated;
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

    /// <summary>How often the newest level was lost.</summary>
    private static int contextHighestLevelFails_Player
    {
        get => GameActivity.HighestLevelFails_Player ??= 0;
        set
        {
            var context = ApiManager.Instance.UserData.Context;
            (GameActivity.HighestLevelFails_Player, context.HighestLevelFails_Player) = (value, value);
            context.lastLevelFailedNumber = ApiManager.Instance.CurrentLevel;
        }
    }

    private static bool IsClimbing => Level.CurrentProgressionType is ProgressionType.CloudyClimb or ProgressionType.SkinnableCloudyClimb;

    /// <summary>The levels of an event are played in their order, and each of them again as often as one likes.</summary>
    private static bool IsOnEventPath => Level.CurrentProgressionType is ProgressionType.LimitedTimeEvent or ProgressionType.SkinnableLimitedTimeLevelEvent;

    /// <summary>A win opens the level after it.</summary>
    private bool LeadsOn => IsAtHighestLevel || IsClimbing || (IsOnEventPath && LevelNumber == GetNewestLevel());

    /// <summary>Compares numbers only; the level may be one of an event.</summary>
    public static bool IsUserPlayingCurrentMaxLevel() => LevelProfile.Main?.level == ApiManager.Instance.CurrentLevel;

    /// <summary>The level's event has ended meanwhile: nothing of the attempt is kept.</summary>
    public static bool IsPlayingExpiredEvent() => !Level.ProgressionIsMainPath() && Level.ActiveEvent == null;

    /// <summary>Whoever listens may fail: that does not cost the player the win.</summary>
    private static void Tell(Action news) => Log.Guard("A feature has failed over a win: ", news);

    /// <summary>As far as it is known before the fireworks. The features hear of a win when it is recorded.</summary>
    private void OweWin()
    {
        var (player, liveEvent) = (ApiManager.Instance.UserData, Level.ActiveEvent);
        var keepsOwnBooks = IsPlayingExpiredEvent() || Level.CurrentProgressionType == ProgressionType.RoyalTournament;
        var best = liveEvent == null ? player.GetLevelScore(LevelNumber) : player.GetEventLevelScore(liveEvent.Id, LevelNumber);
        ApiManager.Instance.OweWin(new UserData.Win
        {
            Level = keepsOwnBooks ? 0 : LevelNumber,
            EventId = liveEvent?.Id,
            Score = Math.Max(best, score + ScoreOfMovesLeft),
            Stars = Math.Max(Level.GetStoredStars(LevelNumber), GetStarsForLevelAttempt(LevelNumber, Level.CurrentEventType)),
            NewestLevel = LeadsOn ? LevelNumber + 1 : GetNewestLevel(),
        });
    }

    private void RecordWin()
    {
        Preferences.Set("FirstPass", 1);
        if (Level.ProgressionIsMainPath())
            YouWinForMainMap();
        else if (Level.ActiveEvent is { } liveEvent)
            YouWinForEvent(liveEvent);
        if (RegionManager.HasInstance())
            ApiManager.Instance.UserData.LevelsLeftOnMainPath = RegionManager.Instance.TotalLevelsCount() - (ApiManager.Instance.CurrentLevel - 1);

        // Nothing is left to come but the life.
        ApiManager.Instance.OweWin(new UserData.Win());
    }

    private void RecordLoss()
    {
        NoteLivesAndTraits();
        if (!IsAtHighestLevel)
            return;
        contextHighestLevelFails_Player++;
        if (GameActivity.FirstLevelFailed_Player is null or 0)
            (GameActivity.FirstLevelFailed_Player, ApiManager.Instance.UserData.Context.FirstLevelFailed_Player) = (LevelNumber, LevelNumber);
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
            Glimmerhold.OnNewLevelPassedEvent_Bool.Announce(true);
        }

        UserData.SetScore(LevelNumber, Beat(player.GetLevelScore(LevelNumber)), Math.Max(stars, UserData.GetStarCount(LevelNumber)));
        Tell(() => Glimmerhold.OnStarsGained?.Invoke(stars, true));
        if (isNew)
            ApiManager.Instance.CurrentLevel++;
        Tell(() => Glimmerhold.OnStarsGainedPostCurrentLevelIncrement?.Invoke(stars, true));
        AnnounceWin();
        SessionAssistantEvents.CheckGamePlayChallengeProgress.Announce();
        NoteLivesAndTraits();
    }

    private void YouWinForEvent(ILevelOwner liveEvent)
    {
        var stars = GetStarsForLevelAttempt(LevelNumber, liveEvent.GetEventType());

        // A tournament keeps its own books.
        if (Level.CurrentProgressionType != ProgressionType.RoyalTournament)
        {
            var best = Beat(ApiManager.Instance.UserData.GetEventLevelScore(liveEvent.Id, LevelNumber));
            UserData.SetEventScore(liveEvent.Id, LevelNumber, best, Math.Max(stars, UserData.GetStarsForEventLevel(liveEvent.Id, LevelNumber)));
        }

        if (LeadsOn)
        {
            ApiManager.Instance.SetLTLECurrentLevel(liveEvent.Id, LevelNumber + 1);
            LTLEMapUI.EventWithProgress = liveEvent.Id;
        }

        AnnounceWin();
        Glimmerhold.OnNewOPELevelPassedEvent_ProgressionType.Announce(Level.CurrentProgressionType);
        Tell(() => Glimmerhold.OnStarsGained?.Invoke(stars, false));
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
        context.GamesAtHighestLevel_Player = contextHighestLevelFails_Player = 0;
        var isAtEnd = LevelNumber == RegionManager.Instance.TotalLevelsCount();
        if (isAtEnd && !context.AtEndOfContent_Player)
        {
            GameActivity.EndOfContentReachedDate_Player = context.EndOfContentReachedDate_Player = WallClock.UtcNow;
            GameActivity.AtEndOfContent_Player = true;
        }

        context.AtEndOfContent_Player = isAtEnd;
    }

    private void AnnounceWin()
    {
        LastLevelAttemptSuccessful = true;
        LastSuccessfulLevel = LevelProfile.Main;
        Tell(() => Glimmerhold.OnLevelPassed?.Invoke(LevelNumber, Level.ProgressionIsMainPath()));
        Tell(static () => Glimmerhold.OnLevelPassedDetailed?.Invoke(LevelProfile.Main!));
    }

    private static void NoteLivesAndTraits()
    {
        var player = ApiManager.Instance.UserData;
        player.MinLivesDevice = Math.Min(player.MinLivesDevice, player.lives);
        player.MergeAllDeviceContextValues();
    }
}
