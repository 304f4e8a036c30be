namespace Game;

/// <summary>A play button whose animator shows what the player has got for a video.</summary>
public sealed class StartLevelRewardedVideoButton : StarLevelButton
{
    public string AnimatorBoostAmountKey = "BoostAmount";

    public string AnimatorBoostIdKey = "BoostId";

    [Content]
    private int rewardAmount;

    [Content]
    private RewardType rewardType;

    [Content]
    private Animator? ButtonAnimator;

    /// <summary>Shown from the next time that the button is enabled.</summary>
    public void SetReward(RewardType rewardType, int rewardAmount) => (this.rewardType, this.rewardAmount) = (rewardType, rewardAmount);

    protected override void OnEnabled()
    {
        if (ButtonAnimator == null)
            return;
        ButtonAnimator.SetInteger(AnimatorBoostIdKey, (int)rewardType);
        ButtonAnimator.SetInteger(AnimatorBoostAmountKey, rewardAmount);
    }
}
