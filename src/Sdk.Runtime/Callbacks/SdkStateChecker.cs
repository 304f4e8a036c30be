using System;
using Vandrel.KZ.Core;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.Utils;

/// <summary>Logs an error when the game calls the SDK too early, or changes a setting too late.</summary>
public static class SdkStateChecker
{
    /// <summary>For settings that only make sense before the start.</summary>
    public static bool CheckNotInit(string value)
    {
        if (SdkState.IsInit)
            KZDebug.AppFlow.LogError("Can't set \"{0}\" after initialization.", value);
        return !SdkState.IsInit;
    }

    /// <param name="action">What the game is trying to do.</param>
    public static bool CheckInitComplete(string action, Action<Exception>? onFail = null) =>
        SdkState.IsInit || Refuse("You trying to {0} before user init.", action, onFail, new SdkNotInitedException());

    public static bool CheckLogInComplete(string action, Action<Exception>? onFail = null) =>
        CheckInitComplete(action, onFail)
        && (SdkState.IsLogin || Refuse("You are trying to {0} before user login.", action, onFail, new UserNotLoggedInException()));

    private static bool Refuse(string reason, string action, Action<Exception>? onFail, Exception exception)
    {
        KZDebug.AppFlow.LogError(reason, action);
        onFail?.Invoke(exception);
        return false;
    }
}
