namespace Game;

/// <summary>A small picture of a reward, with how much of it.</summary>
public sealed class MiniRewardIcon : Component
{
    public int sortPriority;

    [Required]
    private Image imageSprite;

    [Required]
    private Text AmountLabel;

    [Runtime]
    public RewardType typeReward { get; private set; }

    [Runtime]
    public int rewardAmount { get; private set; }

    public void SetItemPlusIcon(RewardType type, int amount, string formattedAmount, Sprite? icon)
    {
        typeReward = type;
        rewardAmount = amount;
        AmountLabel.Value = formattedAmount;
        imageSprite.Sprite = icon;
    }
}
