using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>
/// A short run of levels on a map of its own, played in their order. All that one sees of it comes in the event's bundle. The other
/// events with such a map derive from it.
/// </summary>
public partial class SkinnableLimitedTimeLevelEvent(KZBaseGameEvent gameEvent) : EventBaseAnnouncable(gameEvent)
{
    /// <summary>Says on arrival how far the player is; see <see cref="MessengerEvents.GameEvents.LoadedIntoEventMapMessage"/>.</summary>
    public static readonly EventKey<int> LoadedIntoEventMap = new("SkinnableLimitedTimeLevelEvent.LoadedIntoEventMap");

    /// <summary>After the chest of the last level.</summary>
    public static readonly EventKey RewardsFinished = new("ltle_rewards_finished");

    private const string TAG = "[SkinnableLimitedTimeLevelEvent]";

    public override string AssetBundleRootPath => "clientversion_7_assetbundle";

    public override string AssetBundleBinaryName => "asset_bundle";

    public override bool ShowMapProgressionAnnouncement => false;

    /// <summary>The player has been on its map.</summary>
    public bool HasEnteredLTLE => Player.UserData.HasEnteredLTLE.GetValueOrDefault(Id);

    /// <summary>The level that comes next, from 1.</summary>
    public int CurrentLevel => Player.GetLTLECurrentLevel(Id);

    protected override int DefaultDialogPriority => (int)GetEventType();

    private protected static ApiManager Player => ApiManager.Instance;

    private string SLTLELogPrefix => $"[SLTLE {Id}] ";

    public void MarkEnteredLTLE()
    {
        if (HasEnteredLTLE)
            return;
        Player.UserData.HasEnteredLTLE[Id] = true;
        Player.Save();
    }

    public bool IsAllLevelsCompleted() => Levels.Count < CurrentLevel;

    public bool IsEventActiveUnlockedAndNotComplete() => IsActive && !IsEventCompleted() && IsUnlockLevelMet;

    public override bool LevelIsPartOfEvent(LevelProfile level) => level.LevelEventType == GetEventType();

    public override bool IsEventCompleted() => IsAllClaimed();

    public override bool IsNewThresholdReached() => true;

    public override KeyValuePair<int, List<RewardData>?> GetCurrentRewardPair() => throw new NotImplementedException("It has packs at levels.");

    public override KeyValuePair<int, RewardPack?> GetCurentRewardPackPair() => throw new NotImplementedException("It has packs at levels.");

    public override void Cleanup()
    {
        base.Cleanup();
        Glimmerhold.OnLevelPassedDetailed -= OnLevelCompleted;
        ReleaseSkin();
    }

    protected override void OnBuilt()
    {
        base.OnBuilt();
        RestoreRewards();
        SetupLevelPassed();
        Listen(MessengerEvents.DockedEventIcons.OnRequestForDockedEventIcons, TryToInjectDockedEventIcon);
        Listen(LimitedTimeEventAssistant.EventsParsed, TryToInjectDockedEventIcon);
        InitializeAssetBundle(Unpack, () => SLTLELogError("Failed to setup AssetBundle for event: " + Id));
    }

    protected virtual void SetupLevelPassed() => Glimmerhold.OnLevelPassedDetailed += OnLevelCompleted;

    protected void SLTLELogError(string message) => Log.Error(SLTLELogPrefix + message);
}
