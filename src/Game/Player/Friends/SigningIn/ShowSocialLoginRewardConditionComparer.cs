namespace Game;

/// <summary>Lets designers react to whether the first login is still to come, and brings something.</summary>
public sealed class ShowSocialLoginRewardConditionComparer : NamedEventsConditionComparer
{
    protected override bool GetComparisonValue() => SocialLoginController.IsRewardPositive && SocialLoginController.Instance.ShouldShowLoginIncentive();
}
