using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>
/// No life is left: the player waits, buys new ones, or is offered one for a video on the way out.
/// </summary>
public sealed class GetLivesDialog : DialogPanel
{
    private const AdSource Placement = AdSource.out_of_lives;

    private static readonly RewardData _singleLiveReward = new(RewardType.life, 1);

    private bool LivesJustBought;

    public static bool IsVideoOfferServiceAvailable() =>
        AdService.IsVideoOfferServiceAvailable() && AdService.IsUnlocked(Placement) && AdService.Instance.CanWatchRewardedVideoForPlacement(Placement);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LivesJustBought = false;
        ShopEvents.ShopWasClosed.AddListener(OnShopClosed);
        ShopEvents.OnLivesJustBought.AddListener(OnLivesJustBought);
    }

    protected override void OnDisabled()
    {
        ShopEvents.ShopWasClosed.RemoveListener(OnShopClosed);
        ShopEvents.OnLivesJustBought.RemoveListener(OnLivesJustBought);
        base.OnDisabled();

        // A page that only covers the dialog is no way out.
        if (!UIAssistant.main.StackContainsDialog(Name))
            OfferVideo();
    }

    private static void OfferVideo()
    {
        if (ApiManager.Instance.Lives == 0 && IsVideoOfferServiceAvailable())
            RewardedVideoWatchDialog.Show(isRewatch: false, showClaimDialog: true, Placement, OnVideoEnded, pendingReward: _singleLiveReward);
    }

    /// <summary>One life is enough, also where the placement would allow another video.</summary>
    private static void OnVideoEnded(bool canWatchAnother)
    {
        if (canWatchAnother)
            RewardedVideoClaimDialog.Show(_singleLiveReward);
    }

    private void OnLivesJustBought() => LivesJustBought = true;

    private void OnShopClosed()
    {
        if (LivesJustBought)
            StartRoutine(Leave());
    }

    /// <summary>The shop lies over the dialog and must be gone first.</summary>
    private IEnumerator<Wait> Leave()
    {
        LivesJustBought = false;
        yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations(waitFrameBefore: true));
        if (UIAssistant.main.CurrentDialog == MyDialog)
            UIAssistant.main.ShowPreviousDialog();
    }
}
