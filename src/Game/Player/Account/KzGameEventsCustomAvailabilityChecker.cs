using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>What features have to say before the player joins a live event. They and the gateway name the same asset.</summary>
public sealed class KzGameEventsCustomAvailabilityChecker : RuntimeScriptableObject
{
    private readonly Dictionary<EventType, List<Func<KZGameEvent, bool>?>> _eventCustomAvailabilityChecks = [];

    /// <summary>Events of these kinds wait until their feature has been heard.</summary>
    [Content]
    private List<EventType> _expectedEventTypes = [];

    public void RegisterEventCustomAvailabilityCheck(EventType eventType, Func<KZGameEvent, bool>? check)
    {
        var checks = _eventCustomAvailabilityChecks.GetOrAdd(eventType);
        if (!checks.Contains(check))
            checks.Add(check);
    }

    /// <summary>All are asked, also after a refusal.</summary>
    public bool CustomAvailabilityCheck(KZGameEvent kzEvent)
    {
        if (!kzEvent.TryGetString("event_type", out _, ""))
            return true;
        var type = LimitedTimeEventAssistant.TypeOf(kzEvent);
        if (!_eventCustomAvailabilityChecks.TryGetValue(type, out var checks))
            return !_expectedEventTypes.Contains(type);

        var isAvailable = true;
        foreach (var check in checks)
        {
            if (check == null)
            {
                Log.ErrorException("Null game event enrollment predicate for event type: {0}", type);
                return false;
            }

            isAvailable &= check(kzEvent);
        }

        return isAvailable;
    }
}
