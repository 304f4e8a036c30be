namespace Game;

/// <summary>Leads to the mascot. Of his upgrade, new styles and styles that can be bought, it tells the first that there is.</summary>
public sealed class MainMenuCollectionsButton : ButtonToogleMapBase
{
    private static readonly string[] Changes =
    [
        SessionAssistantEvents.OnGoToMainMap, "NewStyleRewarded", "NewStyleEquipped",
        MessengerEvents.LevelUpManager.OnUpgradeReceived, ApiManager.Events.OnCherryAmountChanged,
    ];

    public SceneObject? CalloutNewLevelUpgrade;
    public SceneObject? CalloutNewStyle;
    public SceneObject? CalloutPurchaseAvailable;
    public Text? SpecialoCalloutTextLabel;
    public string SpecialCalloutTextTermKey = "##Reach Level {0} to unlock Collections!##";

    [Content]
    private SceneObject? _buttonLockedCallout;

    [Content]
    private GuidReference? _collectiosScreen;

    private CalloutItem[] callouts = [];

    private static IWardrobe? Wardrobe => ServiceLocator.Find<IWardrobe>();

    public bool IsLevelUpState() => CollectionsScreenTransition.IsLevelUpState();

    public bool IsNewStyleState() => Wardrobe is { AnyNewStyles: true };

    public bool IsNewCalloutVisible() => IsNewStyleState() && !IsLevelUpState();

    public bool IsPurchaseCalloutVisible() => Wardrobe is { IsAnyStyleAvailableForPurchase: true } && !IsNewStyleState() && !IsLevelUpState();

    public override bool IsGoldState() => IsLevelUpState();

    public override void OnClick()
    {
        if (Wardrobe is { IsUnlocked: true })
            base.OnClick();
        else
            TellWhenItOpens();
        MessengerEvents.Collections.OnMainMenuCollectionsButtonPressed.Broadcast();
    }

    public override void UpdateCallout() => Array.ForEach(callouts, static callout => callout.UpdateCallout());

    public void UpdateButtonState()
    {
        ShowPlace(isLocked: Wardrobe is not { IsUnlocked: true });
        ShowGold();
    }

    public override void UpdateVisuals()
    {
        UpdateCallout();
        UpdateButtonState();
    }

    protected override void ChangeState()
    {
        if (_collectiosScreen == null)
            Log.Error("_levelUpUpgradeScreen == null");
        else
            GameFlowAssistant.RequestStateChange(_collectiosScreen.Id);
    }

    protected override void OnScreenShown(string menuName) => UpdateVisuals();

    protected override void OnCreated()
    {
        base.OnCreated();
        callouts =
        [
            Callout(IsLevelUpState, CalloutNewLevelUpgrade),
            Callout(IsNewCalloutVisible, CalloutNewStyle),
            Callout(IsPurchaseCalloutVisible, CalloutPurchaseAvailable),
        ];
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Array.ForEach(Changes, change => this.Hear(change, UpdateVisuals));
    }

    private void TellWhenItOpens()
    {
        if (_buttonLockedCallout != null)
            _buttonLockedCallout.Active = true;
        if (SpecialoCalloutTextLabel != null && Wardrobe is { UnlockLevel: var level })
            SpecialoCalloutTextLabel.Value = Texts.Get(SpecialCalloutTextTermKey).Replace("{0}", level.ToString(CultureInfo.InvariantCulture));
    }
}
