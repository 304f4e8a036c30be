using System;

namespace Vandrel.KZ;

/// <summary>The SDK has not started yet.</summary>
public sealed class SdkNotInitedException() : Exception("The SDK has not started yet.");

/// <summary>The player has not been logged in yet.</summary>
public sealed class UserNotLoggedInException() : Exception("The player is not logged in yet.");
