namespace Game;

/// <summary>What analytics ask of the storm's service.</summary>
public interface IStormReport
{
    int LightningBoltTargets { get; }

    int ThunderEnchantTargets { get; }

    int CurrentChargeCount { get; }

    /// <summary>What the level has added, as far as there was room.</summary>
    int RecentChargeDeltaTrimmed { get; }

    int GetChargeActivationReduction();

    int GetTrimmedChargesToAward(int baseReward);
}

/// <summary>What they ask of the service of the mascot's challenges.</summary>
public interface IChallengeReport
{
    /// <summary>Those that are over, and whose reward waits.</summary>
    int ClaimableCount { get; }

    /// <summary>Of the first that is active.</summary>
    string? ActiveAnalyticsId { get; }

    int CurrentStreak { get; }

    /// <summary>None without a bonus for challenges in a row.</summary>
    int? MaxStreak { get; }
}

/// <summary>What they ask of the service that adds to tournament points.</summary>
public interface ITournamentBonusReport
{
    int BonusPercentPerUpgrade { get; }

    int GetTournamentBonusPercent();
}
