using System;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Nevrin;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <summary>Predictions: values that the server chooses for this player. The game reads them as it reads any other.</summary>
public static class KZNevrin
{
    private static NevrinController? controller;

    static KZNevrin() => SdkHelper.Ended += () => (controller, OnProblemsDownloaded, NevrinValuesChanged) = (null, null, null);

    /// <summary>The new list counts from the next start, or from <see cref="ApplyLocalUpdates"/>.</summary>
    public static event Action? OnProblemsDownloaded;

    /// <summary>Predicted values of the configuration have come or gone.</summary>
    public static event Action? NevrinValuesChanged;

    public static void Inject(NevrinController controller)
    {
        KZNevrin.controller = controller;
        controller.OnProblemsDownloaded += () => SafeCallbackAfterInit.Call(() => OnProblemsDownloaded?.Invoke());
        controller.OnVariablesChanged += () => SafeCallbackAfterInit.Call(() => NevrinValuesChanged?.Invoke());
    }

    /// <summary>Takes up a downloaded list, and asks again where the player takes part.</summary>
    /// <returns>Whether that changed anything.</returns>
    public static bool ApplyLocalUpdates() => To("apply local updates")?.ApplyLocalUpdates() ?? false;

    public static void DownloadRemoteProblems() => To("download remote problems")?.DownloadRemoteProblems();

    private static NevrinController? To(string action) => SdkStateChecker.CheckInitComplete(action) ? controller : null;
}
