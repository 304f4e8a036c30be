using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game;

/// <summary>What the player is offered when no moves are left: a few more, for gold. They cost more with each attempt.</summary>
public sealed class OutOfMovesAssistant : MonoService<OutOfMovesAssistant>
{
    public const int ExtraMoves = 5;

    private const int CostWithoutTable = 10;

    /// <summary>What the attempts cost, each by its number.</summary>
    [Content]
    private List<AttemptCost> _attemptCosts = [];

    /// <summary>Of the offer that is on the screen.</summary>
    public int CurrentExtraMovesCost { get; private set; } = CostWithoutTable;

    /// <summary>An attempt beyond the table costs what its last one does.</summary>
    public void CalculateExtraMovesCost(int attempt)
    {
        if (_attemptCosts.Count == 0)
            return;
        var known = _attemptCosts.FindIndex(cost => cost.Attempt == attempt);
        CurrentExtraMovesCost = (known >= 0 ? _attemptCosts[known] : _attemptCosts.MaxBy(cost => cost.Attempt)).Gold;
    }

    public void ShowOutOfMoves() => UIAssistant.main.ShowDialog("OutOfMovesDialog");

    /// <summary>Sells the moves at the current price and lets the level go on, or leads to the shop.</summary>
    public void TryToBuyCurrentTier()
    {
        if (ApiManager.CurrencyBalance < CurrentExtraMovesCost)
        {
            Glimmerhold.OpenStore(InAppPurchaseEventMonitor.SurfacePoint.ExtraMoves);
            return;
        }

        SessionAssistant.main.movesCount += ExtraMoves;
        GameplayData.Instance.ExtraMovesPurchasedCount++;
        ApiManager.CurrencyBalance -= CurrentExtraMovesCost;
        ApiManager.SaveLocal();
        SessionAssistant.main.Continue();
    }

    protected override void OnEnabled() => CurrentExtraMovesCost = CostWithoutTable;

    public readonly record struct AttemptCost(int Attempt, int Gold);
}
