using Engine;

namespace Game;

/// <summary>Puts the running sales into the shop. A service of this type comes with the sales.</summary>
public interface IShopSales
{
    /// <summary>Each becomes the first child, and has "sale" in its name so that the next opening removes it.</summary>
    /// <returns>How many there are.</returns>
    int InjectStoreSalesPlease(Transform parent, SkinnableSaleAssistant.InjectType type);

    void SendAnalyticEventsForAllViewedSales();
}
