using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Engine;

namespace Vandrel.KZ.Mediator.Telemetry;

/// <summary>A window for every session, named after its start.</summary>
public sealed class SessionTelemetryBucketManager : ITelemetryBucketManager
{
    private const string Pattern = "yyyy-MM-ddTHH:mm:ss.fffffffzzz";

    private readonly SessionsTelemetryController sessionsTelemetryController;

    public SessionTelemetryBucketManager(SessionsTelemetryController sessionsTelemetryController)
    {
        this.sessionsTelemetryController = sessionsTelemetryController;
        sessionsTelemetryController.NewSessionCreated += () => IdentifierUpdated?.Invoke();
    }

    public event Action? IdentifierUpdated;

    public string BucketName => "session";

    public string GetCurrentIdentifier() => Name(sessionsTelemetryController.CurrentSession);

    public void GetFromSpecifiedToCurrentIdentifiers(string specified, List<string> identifiers, out bool clearAllExistingInstances)
    {
        var sessions = sessionsTelemetryController.SessionList;
        var found = DateTimeOffset.TryParseExact(specified, Pattern, CultureInfo.InvariantCulture, DateTimeStyles.None, out var start)
            ? sessions.FindIndex(session => session.SessionStartAt.InUtc() == start.UtcDateTime)
            : -1;
        clearAllExistingInstances = found < 0;
        identifiers.AddRange(sessions.Skip(found + 1).Select(Name));
    }

    private static string Name(KZSessionInfo session) =>
        new DateTimeOffset(session.SessionStartAt.InUtc()).ToOffset(WallClock.OffsetAt(session.SessionStartAt))
            .ToString(Pattern, CultureInfo.InvariantCulture);
}
