using System;
using Vandrel.KZ.Bundles.Config;

namespace Vandrel.KZ.Bundles;

/// <summary>The folders of bundles in the content storage.</summary>
public static class BundlesFilePathBuilder
{
    public const string Experiments = "experiments";
    public const string GameEvents = "gameevents";
    public const string Flows = "flows";

    public static string BuildPath(string mainUrlFolder, long id, uint version) => FormattableString.Invariant($"{mainUrlFolder}/{id}/{version}");

    public static string BuildPath(ReferenceFile bundle) => bundle.Source switch
    {
        FileSource.Experiment => BuildPath(Experiments, bundle.Id, bundle.Version),
        FileSource.Event => BuildPath(GameEvents, bundle.Id, bundle.Version),
        FileSource.Flow => BuildPath(Flows, bundle.Id, bundle.Version),
        _ => ConfigDownloaderController.GetUrlFolder(bundle.Version),
    };
}
