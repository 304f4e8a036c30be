using System;

namespace Vandrel.KZ.Mediator.Dashwire;

/// <summary>Something that real-time play cannot do now.</summary>
public class DashwireException(string message) : Exception(message);

/// <summary>The service has refused.</summary>
public sealed class CommonFailureDashwireException(string? message, sbyte code)
    : DashwireException(FormattableString.Invariant($"Common failure. Message: \"{message}\". Code: {code}."));
