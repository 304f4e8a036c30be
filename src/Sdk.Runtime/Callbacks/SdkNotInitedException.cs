using System;

namespace Vandrel.KZ;

/// <summary>The SDK has not started yet.</summary>
public sealed class SdkNotInitedException(string message = "The SDK has not started yet.") : Exception(message);

/// <summary>The player has not been logged in yet.</summary>
public sealed class UserNotLoggedInException(string message = "The player is not logged in yet.") : Exception(message);
