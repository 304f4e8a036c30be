namespace Game;

/// <summary>A buff after a level adds to its points, and what it adds counts at once.</summary>
public abstract partial class LadderTournament<TLadder> : IBuffable
{
    protected const RewardType LevelRewardMultiplierInstantBuff = RewardType.level_reward_multiplier_instant;
    private const RewardType BonusPercentBuff = RewardType.tournament_bonus_percent_multiplier_instant;

    private InstantBuffHandler? _handler;
    private int _lastPointsDelta;

    public InstantBuffHandler InstantBuffHandler => _handler ??= new InstantBuffHandler(this);

    /// <summary>The buff that is for this kind alone.</summary>
    public abstract RewardType InstantBuffTypeName { get; }

    /// <summary>A level that is given up now would lose what it has brought.</summary>
    public abstract bool ShouldShowAreYouSure { get; }

    /// <summary>It is listed among what the level has brought, or would cost.</summary>
    protected virtual bool HasLevelReward => IsActive && ShouldShowAreYouSure;

    /// <summary>What the level has brought without buffs.</summary>
    protected abstract int LevelPoints { get; }

    /// <summary>The same with all buffs so far.</summary>
    protected int LevelPointsFinal => (int)MathF.Ceiling(LevelPoints + ApplicableBuffs.Sum(InstantBuffHandler.GetSumOfBuffedDeltas));

    protected bool IsLevelRewardMultiplierApplied => InstantBuffHandler.GetSumOfBuffedDeltas(LevelRewardMultiplierInstantBuff) > 0;

    private RewardType[] ApplicableBuffs => field ??= [InstantBuffTypeName, LevelRewardMultiplierInstantBuff, BonusPercentBuff];

    public override int? GetBasePointsEarned() => LevelPoints;

    public override int? GetExtraPointsEarned() => _lastPointsDelta > 0 ? _lastPointsDelta : null;

    public override void ResetExtraPointsEarned() => _lastPointsDelta = 0;

    public bool TryGetOriginalBuffableValue(RewardType buff, out float value, float defaultValue)
    {
        var isOurs = ApplicableBuffs.Contains(buff);
        value = isOurs ? LevelPoints + InstantBuffHandler.GetSumOfAllDeltas() : defaultValue;
        return isOurs;
    }

    public abstract bool CanDisplayBuff(RewardType buff);

    public bool TryGetBuffIconName(RewardType buff, out string? name)
    {
        name = buff == InstantBuffTypeName ? buff.ToString() : null;
        return name != null;
    }

    public virtual bool TryGetBuffIconTemplate(RewardType buff, out SceneObject? icon)
    {
        icon = null;
        return false;
    }

    public bool IsEligibleForBuff() => IsCurrentEvent();

    public override void Cleanup()
    {
        base.Cleanup();
        _handler?.Dispose();
    }

    protected override void AddAllListeners()
    {
        base.AddAllListeners();
        Follow(LevelRewardsBox.LevelRewardsBoxRequestEvent, ReactToLevelRewardsBox);
        foreach (var buff in ApplicableBuffs)
            InstantBuffHandler.AddListener(buff, OnInstantBuffApplied);
    }

    protected void ResetBuffs() => InstantBuffHandler.ResetAllBuffableValues();

    /// <summary>The level has brought more since they came.</summary>
    protected void ExtendBuffs()
    {
        if (InstantBuffHandler.Reapply() is > 0 and var extra)
            AddExtra(extra);
    }

    /// <summary>Banks points, and tells the ladder.</summary>
    protected void AddToScore(int points) => UpdateScore(IncrementProgressScore((ulong)points));

    /// <summary>The first try of another kind of level brings a buff, too. It may come before the level's own points are banked.</summary>
    private void OnInstantBuffApplied(BuffDataResponse response)
    {
        if (IsCurrentEvent() && LevelIsPartOfEvent(null))
            InstantBuffHandler.OnBuffApplied(response, AddExtra);
    }

    private void AddExtra(float delta)
    {
        var points = (int)MathF.Ceiling(delta);
        AddToScore(points);
        _lastPointsDelta += points;
    }

    private void ReactToLevelRewardsBox()
    {
        if (!HasLevelReward || ChallengeEventAssistant.GetEventAreYouSureDataForEventType(this) is not EventsPublicData data)
            return;
        ChallengeEventAssistant.RegisterLevelReward(this, data.Sprite(this), LevelPoints, LevelPointsFinal);
    }
}
