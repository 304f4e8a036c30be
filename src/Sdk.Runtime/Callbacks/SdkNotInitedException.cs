using System;

namespace Vandrel.KZ;

public sealed class SdkNotInitedException(string message = "The SDK has not started yet.") : Exception(message);

public sealed class UserNotLoggedInException(string message = "The player is not logged in yet.") : Exception(message);
