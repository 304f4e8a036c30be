using SharedCore;

namespace Game;

/// <summary>Remembers what led the player to a purchase.</summary>
public static class InAppPurchaseEventMonitor
{
    /// <summary>A <see cref="SurfacePoint"/>, as a number.</summary>
    public static readonly EventKey<int> SetPurchaseSurfacePoint = new("SetPurchaseSurfacePoint");

    public enum SurfacePoint
    {
        Null,
        MapIcon,
        RefillLives,
        ExtraMoves,
        BuyBoost,
        AppLaunch,
        LevelEndOffer,
        TaleHub,
        ReturnToMap,
        ReturnToOPE,
        BottomNavBar,
        Styles,
        BonusPrizeWheel,
    }
}
