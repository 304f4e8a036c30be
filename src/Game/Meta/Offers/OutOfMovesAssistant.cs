using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using SharedCore;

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

    /// <summary>A loss costs more than a life now, so the offer warns before it lets the player give up.</summary>
    public static bool CanDisplayOutOfMoves() =>
        ServiceLocator.Has<IFirstTryMultiplier>() && ServiceLocator.Get<IFirstTryMultiplier>().IsEnabledAndUnlocked;

    /// <summary>An attempt beyond the table costs what its last one does.</summary>
    public void CalculateExtraMovesCost(int attempt)
    {
        if (_attemptCosts.Count == 0)
            return;
        var known = _attemptCosts.FindIndex(cost => cost.Attempt == attempt);
        CurrentExtraMovesCost = (known >= 0 ? _attemptCosts[known] : _attemptCosts.MaxBy(cost => cost.Attempt)).Gold;
    }

    /// <param name="directToAYS">The player still has moves, and wants to give up.</param>
    public void ShowOutOfMoves(bool directToAYS = false)
    {
        if (!directToAYS)
            AnalyticsAssistant.Record(new OutOfMoves_EventData(SessionAssistant.main.AttemptsOnLevel, pathID: Level.ProgressionIsMainPath() ? 1 : 0));

        // To a dialog of our own, a leading "false" would mean to stay behind the others.
        if (Level.ActiveEvent is IOutOfMovesSkin skin)
            UIAssistant.main.ShowGenericPopup(skin.GetOomSureUI(), directToAYS);
        else if (directToAYS)
            UIAssistant.main.ShowDialog(ChooseDialog(), true);
        else
            UIAssistant.main.ShowDialog(ChooseDialog());
    }

    /// <summary>Sells the moves at the current price and lets the level go on, or leads to the shop.</summary>
    public void TryToBuyCurrentTier(Action? onSuccess = null)
    {
        if (ApiManager.Instance.CurrencyBalance < CurrentExtraMovesCost)
        {
            Glimmerhold.OpenStore(InAppPurchaseEventMonitor.SurfacePoint.ExtraMoves);
            return;
        }

        SessionAssistant.main.movesCount += ExtraMoves;
        GameplayData.Instance.ExtraMovesPurchasedCount++;
        AnalyticsAssistant.Record(new MovesPurchasedEventArgs(CurrentExtraMovesCost));
        ApiManager.Instance.CurrencyBalance -= CurrentExtraMovesCost;
        onSuccess?.Invoke();
        ApiManager.Instance.SaveLocal();
        SessionAssistant.main.Continue();
    }

    protected override void OnEnabled() => CurrentExtraMovesCost = CostWithoutTable;

    private static string ChooseDialog() => Level.CurrentProgressionType switch
    {
        ProgressionType.MainMap when CanDisplayOutOfMoves() => "OutOfMovesEscalating",
        ProgressionType.RoyalTournament when CanDisplayOutOfMoves() => "OutOfMovesRT",
        _ => "OutOfMovesDialog",
    };

    public readonly record struct AttemptCost(int Attempt, int Gold);
}

/// <summary>Levels that are won at the first try give more. A service of this type comes with that feature.</summary>
public interface IFirstTryMultiplier
{
    bool IsEnabledAndUnlocked { get; }
}
