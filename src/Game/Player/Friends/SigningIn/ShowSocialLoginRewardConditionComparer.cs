using SharedCore.InspectorComparors;

namespace Game;

/// <summary>Lets designers react to whether the first login is still to come, and brings something.</summary>
public sealed class ShowSocialLoginRewardConditionComparer : BoolInspectorComparor
{
    /// <summary>The events after which it looks again.</summary>
    public List<string> Messages = [];

    protected override bool GetComparisonValue() => SocialLoginController.IsRewardPositive && SocialLoginController.Instance.ShouldShowLoginIncentive();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var name in Messages)
            this.Hear(name, ExecuteComparisonsAndCallbacks);
    }
}
