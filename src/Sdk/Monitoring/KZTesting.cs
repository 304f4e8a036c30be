using KZClient.Mediator.Testing;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <summary>For automated runs of a game.</summary>
public static class KZTesting
{
    private static TestingController testingController = null!;

    /// <summary>Before the SDK has started, it takes effect as soon as it has.</summary>
    public static void SetupTestLaunch(string? buildNumber) => SafeCallbackAfterInit.Call(() => testingController.Setup(buildNumber));

    internal static void Inject(TestingController controller) => testingController = controller;
}
