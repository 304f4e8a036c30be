using Vandrel.KZ.Bundles;
using Vandrel.KZ.Mediator.Utils;

namespace Vandrel.KZ;

/// <summary>The game's answer to a configuration that waits.</summary>
public enum KZCustomAvailabilityCheckResult
{
    Apply,

    /// <summary>It is asked again at the next chance.</summary>
    NotApply,

    /// <summary>It is asked again after a restart, or for another configuration.</summary>
    NotApplyDuringCurrentSession,
}

/// <summary>A look into a configuration that waits: no mutation lies over it, and numbers must be asked for as the kind that they are.</summary>
public sealed class KZPreparingConfig(PreparingConfigTree preparingConfigTree) : IKZPreparingVariablesProvider
{
    IConfigVariablesProvider IKZPreparingVariablesProvider.Values => preparingConfigTree;

    bool IKZPreparingVariablesProvider.CanLookUp => SdkStateChecker.CheckInitComplete(KZConfig.GetData);
}
