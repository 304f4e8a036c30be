using System;
using System.Collections.Generic;
using Vandrel.KZ.Bundles;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <summary>What the game hears of experiments, and its say in them.</summary>
public static class KZExperiments
{
    private static ExperimentsController? controller;
    private static Func<KZExperiment, bool>? customAvailabilityChecking;

    static KZExperiments() => SdkHelper.Ended += () =>
        (controller, customAvailabilityChecking, OnExperimentDownloaded, OnExperimentApplied, OnExperimentRemoved) = (null, null, null, null, null);

    public static event Action<long>? OnExperimentDownloaded;

    /// <summary>The player has joined it, with this variant and segment.</summary>
    public static event Action<KZExperiment, ushort, string?>? OnExperimentApplied;

    public static event Action<KZExperiment>? OnExperimentRemoved;

    /// <summary>Asked last, before the draw. To be set before the SDK starts.</summary>
    public static Func<KZExperiment, bool>? CustomAvailabilityChecking
    {
        get => customAvailabilityChecking;
        set => customAvailabilityChecking = SdkStateChecker.CheckNotInit("experiments availability custom checking") ? value : customAvailabilityChecking;
    }

    /// <summary>Downloaded, and not applied yet.</summary>
    public static List<long> PreparingExperiments => [.. For("get preparing experiments ids")?.PreparingExperiments ?? []];

    public static void Inject(ExperimentsController experimentsController)
    {
        controller = experimentsController;
        controller.OnExperimentApplied += instance =>
            SafeCallbackAfterInit.Call(OnExperimentApplied, new KZExperiment(instance), instance.SerializedData.VariantId, instance.SerializedData.SegmentId);
        controller.OnExperimentRemoved += instance => SafeCallbackAfterInit.Call(OnExperimentRemoved, new KZExperiment(instance));
        controller.OnExperimentDownloaded += id => SafeCallbackAfterInit.Call(OnExperimentDownloaded, id);
    }

    public static void DownloadRemoteUpdates() => For("force experiments downloading")?.DownloadRemoteBundles();

    private static ExperimentsController? For(string action) => SdkStateChecker.CheckInitComplete(action) ? controller : null;
}
