using SharedCore.InspectorComparors;

namespace Game;

/// <summary>Lets designers react to whether friends can be invited: the player is signed in, and the feature is on.</summary>
public sealed class IncentiveInviteFeatureEnabledConditionComparer : BoolInspectorComparor
{
    public bool ExecuteAfterRegainFocus = true;
    public bool ListenForOnFacebookLogin = true;
    public bool ListenForOnFacebookLogout = true;

    protected override bool GetComparisonValue() => SocialScreenDialog.IsFBConnectedView()
        && FacebookIncentiveInviteController.HasInstance() && FacebookIncentiveInviteController.Instance.IsFeatureEnabled;

    protected override void OnEnabled()
    {
        if (ListenForOnFacebookLogin)
            FacebookAssistant.OnFacebookLoginSuccess += ExecuteComparisonsAndCallbacks;
        if (ListenForOnFacebookLogout)
            FacebookAssistant.OnLogout += ExecuteComparisonsAndCallbacks;
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        FacebookAssistant.OnFacebookLoginSuccess -= ExecuteComparisonsAndCallbacks;
        FacebookAssistant.OnLogout -= ExecuteComparisonsAndCallbacks;
    }

    protected override void OnPause(bool isPaused)
    {
        if (!isPaused && ExecuteAfterRegainFocus)
            ExecuteComparisonsAndCallbacks();
    }
}
