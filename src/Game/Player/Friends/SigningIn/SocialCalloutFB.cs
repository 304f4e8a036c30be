namespace Game;

/// <summary>The network's icon, or what the first login brings.</summary>
public sealed class SocialCalloutFB : Component
{
    public Image? fbIconRewardImage;

    [Required]
    public Image fbIconRewardImageDefault;

    protected override void OnEnabled()
    {
        var icon = fbIconRewardImage != null && SocialLoginController.HasInstance() && SocialLoginController.Instance.ShouldShowLoginIncentive()
            && SocialLoginController.GetLoginReward() is { } reward ? ContentAssistant.main!.GetRewardIcon(reward.Type.ToString()) : null;
        if (fbIconRewardImage != null)
        {
            fbIconRewardImage.SceneObject.Active = icon != null;
            if (icon != null)
                fbIconRewardImage.Sprite = icon;
        }

        fbIconRewardImageDefault.SceneObject.Active = icon == null;
    }
}
