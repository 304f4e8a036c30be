using Net.Vandrel.Pelican2.Analytics;
using Target = Net.Vandrel.Pelican2.Analytics.ExperimentTarget;

namespace Vandrel.KZ.Bundles.Experiments;

/// <summary>An experiment changes only at the moments at which its target may change.</summary>
public enum UpdateExperimentsType
{
    Events,
    Config,
    All,
}

/// <summary>Says which of the downloaded experiments are applied now; the others go on waiting.</summary>
public sealed record LoadPreparingExperimentContext(UpdateExperimentsType UpdateType) : ILoadPreparingBundleContext
{
    public static bool LoadPreparingExperimentCondition(Experiment experiment, ILoadPreparingBundleContext? context) =>
        context is not LoadPreparingExperimentContext update || update.CanBeUpdated(experiment);

    public bool CanBeUpdated(Experiment experiment) =>
        UpdateType == UpdateExperimentsType.All || (UpdateType == UpdateExperimentsType.Config) == (experiment.General.Target is Target.config);
}
