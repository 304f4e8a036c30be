using System;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>What events and formulas ask of the player's inventory.</summary>
public interface IAnalyticsInventoryMediator
{
    long GetItemAmountInAllBuckets(Guid itemId);
}
