using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Mediator.Ladders;

namespace Vandrel.KZ.Bundles.GameEvents;

/// <summary>The game events that are loaded, finished ones too, for experiments and ladders.</summary>
public interface IGameEventsProvider
{
    bool TryGetEventById(long id, [NotNullWhen(true)] out ISharedGameEventData? data);

    bool EventExist(long id);
}
