namespace Game;

/// <summary>An upgrade of the mascot: its card, its words and its show. What it takes and what it brings stand in the configuration.</summary>
public sealed class LevelUpgradeRewardData : DataAsset
{
    /// <summary>Of the upgrade. Content writes it as `upgrade`, since every table has an `id` already.</summary>
    [ContentName("upgrade")]
    public new string Id = "";

    /// <summary>Its card, which has a <see cref="LevelUpCard"/>.</summary>
    [Required]
    public AssetByGuidBundleReference DisplayTemplate;

    /// <summary>What a tap on the card shows before it is claimed. Without one it is what the upgrade brings, as in a chest.</summary>
    public AssetByGuidBundleReference? PreviewPopupTemplate;

    /// <summary>Put into the reward screen.</summary>
    public AssetByGuidBundleReference? PefRewardTemplate;

    /// <summary>For a reward screen without a template.</summary>
    [TextKey]
    public string Description = "";

    private SceneObject? _loadedTemplate;
    private SceneObject? _loadedPreviewTemplate;
    private SceneObject? _loadedRewardTemplate;

    /// <summary>How many styles it takes; -1 if nobody has said so.</summary>
    [Runtime]
    public int Threshold { get; internal set; } = -1;

    [Runtime]
    public List<RewardData> Rewards { get; internal set; } = [];

    /// <summary>Empty for an upgrade that comes without a chest.</summary>
    [Runtime]
    public string ChestVisual { get; internal set; } = "";

    public RewardVisual ChestVisualType => RewardData.ParseRewardVisual(ChestVisual);

    public bool IsOwned => LevelUpManager.Instance.ReceivedUpgrades.Contains(Id);

    /// <summary>None until <see cref="LoadDisplayTemplate"/>.</summary>
    public SceneObject? Template => _loadedTemplate;

    public SceneObject? PreviewTemplate => Load(PreviewPopupTemplate, ref _loadedPreviewTemplate);

    public SceneObject? RewardTemplate => Load(PefRewardTemplate, ref _loadedRewardTemplate);

    /// <summary>As its card has it.</summary>
    public string LocalizedName
    {
        get
        {
            if (_loadedTemplate == null)
                Log.Error("The template of this upgrade is missing: " + Id);
            return _loadedTemplate != null && _loadedTemplate.GetComponent<LevelUpCard>() is LevelUpCard { UpgradeNameLocalizeComponent.Key: { Length: > 0 } name }
                ? Texts.Show(name)
                : "";
        }
    }

    /// <summary>As its card has it.</summary>
    public Sprite? Picture => _loadedTemplate != null && _loadedTemplate.GetComponent<LevelUpCard>() is LevelUpCard { Picture: Image picture } ? picture.Sprite : null;

    public string LocalizedDescription => Description.Length > 0 ? Texts.Show(Description) : "";

    public void LoadDisplayTemplate() => Load(DisplayTemplate, ref _loadedTemplate);

    private static SceneObject? Load(AssetByGuidBundleReference? reference, ref SceneObject? loaded)
    {
        if (loaded == null && reference.IsValid())
            loaded = ContentAssistant.main!.LoadResource<SceneObject>(reference);
        return loaded;
    }
}
