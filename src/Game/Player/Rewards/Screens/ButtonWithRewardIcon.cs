namespace Game;

/// <summary>A button that shows what the player gets for pressing it.</summary>
public sealed class ButtonWithRewardIcon : Component
{
    /// <summary>None takes the first tile below it.</summary>
    [Content]
    private GenericRewardItem? RewardIcon;

    [Required]
    private SceneObject IconRoot;

    /// <param name="reward">None takes the icon away.</param>
    public void SetIcon(RewardData? reward)
    {
        if (RewardIcon == null)
            RewardIcon = GetComponentInChildren<GenericRewardItem>(includeInactive: true);
        if (RewardIcon == null)
        {
            EngineLog.Error("RewardIcon == null, please assing in editor");
            return;
        }

        if (reward != null)
            RewardIcon.SetItem(reward);
        IconRoot.Active = reward != null;
    }

    [Operation] public void HideIcon() => SetIcon(null);
}
