using CostType = Game.LevelPassOfferDisplayClient.OfferData.CostType;

namespace Game;

/// <summary>What players are told who cannot pay a price.</summary>
public static class Shortage
{
    /// <summary>Gold can be bought; cherries have to grow.</summary>
    public static void Tell(CostType currency, InAppPurchaseEventMonitor.SurfacePoint place)
    {
        if (currency == CostType.gold)
            Glimmerhold.OpenStore(place);
        else
            StandardDialog.Show(Texts.Show("NOT_ENOUGH_CHERRY_TITLE"), Texts.Show("NOT_ENOUGH_CHERRY_DESC"), showCloseButton: false, Texts.Show("common.ok"));
    }

    public static void TellOfConnection(bool showCloseButton) =>
        StandardDialog.Show(GhLocalizationManager.OopsTerm, GhLocalizationManager.InternetConnectionErrorTerm, showCloseButton, Texts.Show("common.ok"));
}
