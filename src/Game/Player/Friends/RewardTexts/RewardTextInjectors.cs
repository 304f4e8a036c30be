namespace Game;

/// <summary>Speaks of what a friend who comes brings.</summary>
public sealed class IncentivizedInviteRewardTextInjector : RewardTextInjector
{
    protected override RewardData? GetRewardData() =>
        FacebookIncentiveInviteController.HasInstance() ? FacebookIncentiveInviteController.Instance.GetIncentiveInviteReward() : null;
}

/// <summary>Speaks of what the first login brings.</summary>
public class IncentivizedLoginRewardTextInjector : RewardTextInjector
{
    protected override RewardData? GetRewardData() => SocialLoginController.GetLoginReward();
}

/// <summary>The same, and says something else once there is nothing to be had.</summary>
public sealed class IncentivizedLoginOptionalRewardTextInjector : IncentivizedLoginRewardTextInjector
{
    [TextKey]
    public string noRewardLocKey = "";

    protected override bool CheckReplacementConditions() => SocialLoginController.IsRewardPositive && SocialLoginController.Instance.ShouldShowLoginIncentive();

    protected override string ReplaceTranslation(string translation) =>
        noRewardLocKey.Length > 0 && Texts.Has(noRewardLocKey) && Texts.Show(noRewardLocKey) is { Length: > 0 } other ? other : translation;
}
