using System;

namespace Vandrel.KZ.Mediator;

public sealed class LadderNotExistsException(string ladderId) : Exception($"Cannot find leaderboard with id \"{ladderId}\"!");

/// <summary>Its game event is not there, not the player's, or does not run.</summary>
public sealed class LadderNotAvailableException(string message) : Exception(message);

public sealed class IncorrectLadderSetupException(string message) : Exception(message);
