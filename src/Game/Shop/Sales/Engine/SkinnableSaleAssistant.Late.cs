namespace Game;

/// <content>
/// Purchases whose end was not seen by the run that began them. The store has the money, and the next run is handed the goods
/// without a word of the sale.
/// </content>
public sealed partial class SkinnableSaleAssistant
{
    private bool knowsAllSales;

    private static SalePurchase? LastAsked { get => Player.UserData.LastSaleAsked; set => Player.UserData.LastSaleAsked = value; }

    /// <summary>Called in the frame that brings the goods, so that one save has them and the count.</summary>
    /// <returns>False for a package that was bought in no sale.</returns>
    public static bool CountLatePurchase(Guid packageId)
    {
        if (LastAsked is not { IsPaid: false } asked || asked.PackageId != packageId)
            return false;
        asked.IsPaid = true;
        if (HasInstance())
            Instance.SettleLatePurchase();
        return true;
    }

    /// <summary>Nobody could tell afterwards in which sale a package was bought.</summary>
    private static void Note(ISkinnableSale sale, Guid packageId)
    {
        var isLast = sale.HasBonusReward && sale.GetPurchaseCount() + 1 == sale.MaxPurchasesAllowed;
        LastAsked = new SalePurchase { SaleId = sale.SaleId, PackageId = packageId, Bonus = isLast ? sale.BonusRewards : null };
        Player.SaveLocal();
    }

    private IEnumerator<Wait> SettleWhenAllIsKnown()
    {
        yield return Startup.EventsKnown;
        knowsAllSales = true;
        SettleLatePurchase();
    }

    private void SettleLatePurchase()
    {
        if (LastAsked is not { IsPaid: true } paid)
            return;
        if (GetSaleById(paid.SaleId) is { } sale)
        {
            LastAsked = null;
            sale.SetPackageId(paid.PackageId);
            OnSalePurchaseSuccess(sale);
            ReactToPurchaseSuccessAnimationsComplete(sale.SaleId);
        }
        else if (knowsAllSales)
        {
            // The sale has ended meanwhile. What it had promised stands.
            LastAsked = null;
            if (paid.Bonus != null)
                RewardAssistant.Instance.Owe(paid.Bonus).Pay();
            Player.SaveLocal();
        }
    }

    /// <summary>The last one for which the store was asked. The profile keeps it until its end is known.</summary>
    public sealed class SalePurchase
    {
        public int SaleId;
        public Guid PackageId;

        /// <summary>What the sale brings on top if this purchase is its last.</summary>
        public List<RewardData>? Bonus;

        /// <summary>The goods are there, and the sale has not been told.</summary>
        public bool IsPaid;
    }
}
