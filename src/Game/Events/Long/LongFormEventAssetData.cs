namespace Game;

/// <summary>All that an occurrence of the long event brings along in its bundle. The bundle's texts join the others by themselves.</summary>
public sealed class LongFormEventAssetData : DataAsset
{
    [Required]
    public AssetByGuidBundleReference? EventPopupTemplate;

    /// <summary>Stands for the offer to double a level's tokens.</summary>
    public AssetByGuidBundleReference? DoubleRewardOfferIconTemplate;

    /// <summary>Stands for the tokens among what a level would cost.</summary>
    public Sprite? AreYouSureIcon;

    public Sprite? EventTokenIcon;
    public AudioAssistant.SoundBank? SoundBank = new();
    public NotificationCollection? NotificationsCollection;

    /// <summary>Tells before a level what it can bring.</summary>
    public SceneObject? PreGameBoostScreenTeaserTemplate;

    /// <summary>Where on that screen it stands.</summary>
    public int PreGameBoostTeaserInjectionIndex;

    /// <summary>The word on the event's styles in the wardrobe.</summary>
    [TextKey]
    public string StyleDecoratorLocalization = "MapCalloutTag_Event";

    /// <summary>Has its icon on the map.</summary>
    [Required]
    public GeneralGameEventData? GeneralEventData;

    public void AddSounds()
    {
        if (SoundBank == null)
            Log.Error("LongFormEventAssetData SoundBank is null");
        else if (!AudioAssistant.HasInstance())
            Log.Error("LongFormEventAssetData tried to add SoundBank but no AudioAssistant instance");
        else
            AudioAssistant.Instance.AddSoundBank(SoundBank);
    }
}
