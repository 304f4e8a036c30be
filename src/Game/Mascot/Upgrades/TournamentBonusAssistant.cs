namespace Game;

/// <summary>Upgrades of the mascot add to what a level brings in tournaments.</summary>
public sealed class TournamentBonusAssistant : MonoService<TournamentBonusAssistant>, ITournamentBonusReport
{
    private const string _tournamentBonusConfigKey = "features.tournament_bonuses";
    private const string _percentBonusField = "bonus_percent";

    /// <summary>For a configuration that has none.</summary>
    [Content]
    private int _defaultBonusPercentage = 5;

    [Content]
    private string _configBonusPercentageId = "0";

    private TournamentBonusAssistantUserData _userData = null!;

    public string PercentUpgradeKey => $"{_tournamentBonusConfigKey}.{_configBonusPercentageId}.{_percentBonusField}";

    public int? ParsedBonusPercentPerUpgrade => KZConfig.TryGetInt(PercentUpgradeKey, out var percent) ? percent : null;

    public int BonusPercentPerUpgrade => ParsedBonusPercentPerUpgrade ?? _defaultBonusPercentage;

    public bool HasTournamentBonus() => _userData.TournamentBonusPercentUpgradeIds.Count > 0;

    /// <summary>Reports ask for it before there is a configuration, and nobody has a bonus then.</summary>
    public int GetTournamentBonusPercent() => HasTournamentBonus() ? _userData.TournamentBonusPercentUpgradeIds.Count * BonusPercentPerUpgrade : 0;

    /// <summary>The same upgrade counts once. Whoever grants it saves.</summary>
    public void RewardTournamentBonusPercent(RewardData rewardData)
    {
        var id = rewardData.Id ?? "";
        if (!_userData.TournamentBonusPercentUpgradeIds.Contains(id))
            _userData.TournamentBonusPercentUpgradeIds.Add(id);
    }

    public void OnFirstTryMultiplierApplied(ProgressionType progressionType)
    {
        if (HasTournamentBonus() && Level.PaysLikePath)
            CreateAndApplyTournamentScoreBuff();
    }

    public void CreateAndApplyTournamentScoreBuff() =>
        RewardAssistant.Instance.GrantReward(new RewardData(RewardType.tournament_bonus_percent_multiplier_instant, GetTournamentBonusPercent()), isSaveToProfile: true);

    protected override void OnCreated()
    {
        base.OnCreated();
        _userData = new TournamentBonusAssistantUserData();
    }

    protected override void OnStarted()
    {
        RewardAssistant.Instance.SetReceiver(RewardType.tournament_bonus_percent_upgrade, RewardTournamentBonusPercent);
        this.Hear(MessengerEvents.FirstTryMultiplier.BuffAppliedOnMainMap, OnFirstTryMultiplierApplied);
    }
}
