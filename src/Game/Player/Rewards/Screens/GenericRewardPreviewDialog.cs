namespace Game;

/// <summary>Shows each reward of a chest.</summary>
public class GenericRewardPreviewDialog : ChestPreview
{
    private const int ItemsPerRow = 4;

    private readonly List<GenericRewardItem> items = [];

    [Required]
    private GenericRewardItem RewardPreviewItemPrefab;

    [Required]
    private StyleBlock StyleBlock;

    /// <summary>Rows for everything but gold and styles.</summary>
    [Required]
    private List<SceneObject> AdditionalRewardBlocks = [];

    public override void ShowScreen(object?[] input)
    {
        if (input is [RewardData.RewardSet set, ..])
            UpdateDialog(set);
        else
            Log.Error("GenericRewardPreviewDialog missing input parameters for ShowScreen");
    }

    protected override void UpdateDialog(RewardData.RewardSet set)
    {
        base.UpdateDialog(set);
        UpdateStyleBlock(set);
    }

    protected override void UpdateTitle(RewardData.RewardSet set) =>
        DialogTitle.Value = string.IsNullOrEmpty(set.LocalizedName) ? Texts.Show(ChestOf(set.Visual).Name) : set.LocalizedName;

    protected virtual void UpdateStyleBlock(RewardData.RewardSet set)
    {
        var styles = set.Rewards.Where(reward => reward.Type == RewardType.zazara_style).ToList();
        var named = styles.FindLast(reward => !string.IsNullOrEmpty(reward.Id));
        StyleBlock.Show(styles.Count == 0 ? null : named?.Id ?? StylesAssistant._defaultStyleId);
        if (styles.Count > 0)
            ChestImage.Sprite = ChestOf(RewardVisual.cloud_chest).Picture;
    }

    protected override void UpdateBoostBlock(RewardData.RewardSet set)
    {
        var rewards = set.Rewards.Where(reward => reward.Type is not (RewardType.gold or RewardType.zazara_style)).ToList();
        items.ForEach(item => Destroy(item.SceneObject));
        items.Clear();
        for (var row = 0; row < AdditionalRewardBlocks.Count; row++)
        {
            AdditionalRewardBlocks[row].Active = rewards.Count > row * ItemsPerRow;
            foreach (var reward in rewards.Skip(row * ItemsPerRow).Take(ItemsPerRow))
            {
                var item = Instantiate(RewardPreviewItemPrefab, AdditionalRewardBlocks[row].Transform);
                item.SetItem(reward);
                items.Add(item);
            }
        }
    }
}
