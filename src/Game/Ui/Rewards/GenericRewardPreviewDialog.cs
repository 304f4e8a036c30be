using System;
using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game;

/// <summary>Lets the player look into a chest before it is theirs.</summary>
public class GenericRewardPreviewDialog : DialogPanel
{
    private const int ItemsPerRow = 4;
    private const string UsualStyle = "style_definition_default";

    private readonly List<GenericRewardItem> items = [];

    [Required]
    protected Text DialogTitle;

    [Required]
    private GenericRewardItem RewardPreviewItemPrefab;

    [Required]
    private SceneObject GoldBlock;

    [Required]
    protected Text GoldCounter;

    [Required]
    private StyleBlock StyleBlock;

    /// <summary>Rows for everything but gold and styles.</summary>
    [Required]
    private List<SceneObject> AdditionalRewardBlocks = [];

    [Required]
    private Image ChestImage;

    [Required]
    private List<Chest> chests = [];

    /// <summary>The text of an amount that is only known roughly.</summary>
    public static string GetGoldRewardRangeText(int amount) => $"{Math.Max(1, amount - 5)}-{amount + 5}";

    public override void ShowScreen(object?[] input)
    {
        if (input is [RewardData.RewardSet set, ..])
            UpdateDialog(set);
        else
            Log.Error("GenericRewardPreviewDialog missing input parameters for ShowScreen");
    }

    public void OnCloseButtonClick()
    {
        if (ShownAsPopup)
            UIAssistant.main.HidePopup(MyDialog!.Name);
        else
            UIAssistant.main.HideDialog(MyDialog!.Name);
    }

    protected virtual void UpdateDialog(RewardData.RewardSet set)
    {
        ChestImage.Sprite = ChestOf(set.Visual).Picture;
        UpdateTitle(set);
        UpdateGoldBlock(set);
        UpdateStyleBlock(set);
        UpdateBoostBlock(set);
    }

    protected virtual void UpdateTitle(RewardData.RewardSet set) =>
        DialogTitle.Value = string.IsNullOrEmpty(set.LocalizedName) ? Texts.Show(ChestOf(set.Visual).Name) : set.LocalizedName;

    protected virtual void UpdateGoldBlock(RewardData.RewardSet set)
    {
        var gold = set.Rewards.LastOrDefault(reward => reward.Type == RewardType.gold);
        GoldBlock.Active = gold != null;
        GoldCounter.Value = "x" + gold?.Amount;
    }

    protected virtual void UpdateStyleBlock(RewardData.RewardSet set)
    {
        var styles = set.Rewards.Where(reward => reward.Type == RewardType.zazara_style).ToList();
        var named = styles.FindLast(reward => !string.IsNullOrEmpty(reward.Id));
        StyleBlock.Show(styles.Count == 0 ? null : named?.Id ?? UsualStyle);
        if (styles.Count > 0)
            ChestImage.Sprite = ChestOf(RewardVisual.cloud_chest).Picture;
    }

    protected virtual void UpdateBoostBlock(RewardData.RewardSet set)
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

    private Chest ChestOf(RewardVisual visual) => chests.Find(chest => chest.Visual == visual) ?? chests[0];

    /// <summary>How a kind of chest looks and what it is called.</summary>
    public sealed class Chest
    {
        public RewardVisual Visual;

        public Sprite Picture;

        [TextKey]
        public string Name = "";
    }
}
