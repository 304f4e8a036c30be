namespace Game;

/// <summary>The garden's stories. Levels earn scrolls, and scrolls pay for what happens next. This file has the service's life.</summary>
public sealed partial class TalesManager : MonoService<TalesManager>
{
    /// <summary>Of the scroll among the offers after a win.</summary>
    public TalesOfferDisplayClientData? offerDisplayData;

    private TalesOfferDisplayClient? offerDisplayClient;

    protected override void OnCreated()
    {
        base.OnCreated();
        offerDisplayClient = new TalesOfferDisplayClient(offerDisplayData);
    }

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        yield return Startup.PlayerReady;
        offerDisplayClient!.Init();
        UpdateTalesContextData();
    }

    protected override void OnEnabled()
    {
        this.Hear(Glimmerhold.OnNewLevelPassedEvent_Bool, OnNewLevelCompletedForMainMap);
        this.Hear(Glimmerhold.OnNewOPELevelPassedEvent_ProgressionType, OnNewLevelCompletedForProgression);
        this.Hear(SessionAssistantEvents.OnLevelStarted, OnLevelStarted);
        this.Hear(SessionAssistantEvents.OnLevelStarted, ResetScrollBuffedValues);
        this.Hear(LevelRewardsBox.LevelRewardsBoxRequestEvent, ReactToLevelRewardsBox);
        this.Hear(SequenceAutoProgress.SequenceAutoProgressEvent, IncreaseProgression);
        InstantBuffHandler.AddListener(RewardType.scrolls_multiplier_instant, OnInstantBuffApplied);
        InstantBuffHandler.AddListener(RewardType.level_reward_multiplier_instant, OnInstantBuffApplied);
    }

    protected override void OnDisabled()
    {
        InstantBuffHandler.RemoveListener(RewardType.scrolls_multiplier_instant, OnInstantBuffApplied);
        InstantBuffHandler.RemoveListener(RewardType.level_reward_multiplier_instant, OnInstantBuffApplied);
    }

    protected override void OnDestroyed()
    {
        offerDisplayClient?.Dispose();
        _handler?.Dispose();
        base.OnDestroyed();
    }
}
