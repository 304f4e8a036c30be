namespace Game;

/// <summary>Its icon at the edge of the main map.</summary>
public partial class SkinnableLimitedTimeLevelEvent
{
    private InjectableEventIconAssetBundle? InjectableEventIconAssetBundle;

    protected virtual bool EventIconDisplayConditionsMet => true;

    /// <summary>For icons with several buttons.</summary>
    protected virtual bool isAddOnClickToAllInjectableChildButtons => false;

    /// <summary>Of several events of a kind only the first has its icon there.</summary>
    public void TryToInjectDockedEventIcon()
    {
        if (IsActive && IsCurrentEvent() && !IsEventCompleted() && EventIconDisplayConditionsMet)
            SpawnInjectableEventIcon();
        else
            Log.Message($"{TAG} Can't spawn event icon as this event is not considered as first active ");
    }

    protected virtual void InitInjectableEventIcon()
    {
        if (SkinnedData == null)
            Log.Error(TAG, "SkinnedData is null for event: " + Id);
        else if (SkinnedData.MyBundledButtonTemplate is { } button)
            InjectableEventIconAssetBundle ??= new(OnButtonClick, button, this, IsVisibleOnMap, isAddOnClickToAllInjectableChildButtons);
        else
            Log.Error(TAG, "The button template reference is empty for event: " + Id);
    }

    protected virtual void SpawnInjectableEventIcon()
    {
        InitInjectableEventIcon();
        if (InjectableEventIconAssetBundle != null)
            MessengerEvents.DockedEventIcons.AddDockedEventIcon_InjectableIcon_DockedIconsSide.Broadcast(InjectableEventIconAssetBundle, DockedIconsSide.Left);
    }

    protected virtual void OnButtonClick()
    {
        if (IsClickable())
            EventAnnouncementsManager.ShowEventAnnouncement(GetEventType());
    }

    /// <summary>A player who has not come far enough is told so.</summary>
    protected virtual bool IsClickable()
    {
        if (ControlAssistant.IsMapButtonInputLocked || AdService.watchingAdNow)
            return false;
        if (!IsUnlockLevelMet)
            UIAssistant.main.ShowDialog(GameEventButtonMapUI.EventLevelNotReachedDialogName, GetEventType(), UnlockLevel - 1);
        return IsUnlockLevelMet;
    }

    private bool IsVisibleOnMap() => Level.CurrentProgressionType == ProgressionType.MainMap && !IsEventCompleted();
}
