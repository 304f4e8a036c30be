namespace Game;

/// <summary>Lets designers react to whether friends can be invited: the player is signed in, and the feature is on.</summary>
public sealed class IncentiveInviteFeatureEnabledConditionComparer : SignInConditionComparer
{
    protected override bool GetComparisonValue() => SocialScreenDialog.IsFBConnectedView()
        && FacebookIncentiveInviteController.HasInstance() && FacebookIncentiveInviteController.Instance.IsFeatureEnabled;
}
