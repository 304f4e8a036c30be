using System;
using Vandrel.KZ;
using Vandrel.KZ.General;
using Vandrel.KZ.General.Traits;
using Vandrel.KZ.Mediator.Analytics;
using Vandrel.KZ.Mediator.Controller;

namespace KZClient.Mediator.Testing;

/// <summary>Marks what an automated run reports, so that nobody takes it for a player's.</summary>
/// <param name="analyticsController">It is built later than this.</param>
public sealed class TestingController(Func<AnalyticsController> analyticsController, ITraitsSetter traitsSetter) : BaseController(typeof(KZTesting))
{
    private const string TEST_BUILD = "test";

    public void Setup(string? buildNumber)
    {
        analyticsController().SetAppVersion(string.IsNullOrEmpty(buildNumber) ? TEST_BUILD : $"{buildNumber}.{TEST_BUILD}");
        traitsSetter.TrySetTrait("$Device.Store", new StringVariable("Test"), UpdateTraitType.OverrideIfExists);
    }
}
