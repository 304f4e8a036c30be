using static Game.RewardType;
using CostType = Game.LevelPassOfferDisplayClient.OfferData.CostType;
using SurfacePoint = Game.InAppPurchaseEventMonitor.SurfacePoint;

namespace Game;

/// <summary>Gold, cherries, scrolls or boosters that the player gives for something. Without an amount it is free.</summary>
/// <param name="Place">Where he was when his gold did not suffice.</param>
public readonly record struct Price(RewardType Goods, int Amount, SurfacePoint Place = default)
{
    public int Missing => Amount <= 0 ? 0 : Math.Max(0, Amount - Owned);

    private static ApiManager Player => ApiManager.Instance;

    private int Owned => Goods switch
    {
        gold => Player.CurrencyBalance,
        cherry => Player.CherryBalance,
        scrolls => Player.ScrollBalance,
        _ => Player.GetItemQuantity(Boost.RewardTypeToBoostName(Goods)),
    };

    /// <summary>Videos and whatever else is no currency cost nothing here.</summary>
    public static Price In(CostType currency, int amount, SurfacePoint place = default) => currency switch
    {
        CostType.gold => new Price(gold, amount, place),
        CostType.cherry => new Price(cherry, amount, place),
        _ => default,
    };

    /// <summary>Asks for a save at the end of the frame, so that what is bought may change until then.</summary>
    /// <returns>False for who is too poor: nothing is taken, and he has been told.</returns>
    public bool TryTake()
    {
        if (Missing > 0)
        {
            Shortage.Tell(this);
            return false;
        }

        Take();
        Player.SaveLocal(waitForEndOfFrame: true);
        return true;
    }

    /// <summary>For who has made sure that there is enough, and saves.</summary>
    internal void Take()
    {
        if (Amount <= 0)
            return;
        if (Goods == gold)
            Player.CurrencyBalance -= Amount;
        else if (Goods == cherry)
            Player.CherryBalance -= Amount;
        else if (Goods == scrolls)
            Player.ScrollBalance -= Amount;
        else
            Player.IncreaseItemQuantity(Boost.RewardTypeToBoostName(Goods), -Amount);
        ItemCounter.RefreshAll();
    }
}
