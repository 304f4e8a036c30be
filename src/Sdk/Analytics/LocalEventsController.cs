using Vandrel.KZ.Mediator.Analytics;
using Vandrel.KZ.Mediator.Controller;

namespace Vandrel.KZ.Mediator.LocalEvents;

/// <summary>Passes on moments that rules may wait for but that are not worth reporting. Nothing is kept or sent.</summary>
public sealed class LocalEventsController() : BaseController(typeof(ApiLocalEventsHelper))
{
    public event EventListener? OnLocalEventRaised;

    public void ProcessEvent(long id, AnalyticsCustomVariables variables) => OnLocalEventRaised.Raise(id, variables);
}
