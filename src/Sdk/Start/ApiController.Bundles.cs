using System;
using Vandrel.KZ.Bundles;
using Vandrel.KZ.Bundles.Downloader;
using Vandrel.KZ.Core;
using Vandrel.KZ.General.Traits;
using Vandrel.KZ.Mediator.Tallyhouse;
using Vandrel.KZ.Mediator.Utils;
using static Vandrel.KZ.Core.MeasureController;

namespace Vandrel.KZ.Mediator;

/// <content>All that comes from the content storage.</content>
public sealed partial class ApiController
{
    private ConfigController configController = null!;

    private void InitializeBundles(Guid space)
    {
        var bundles = settings!.Bundles;
        var fileStorage = BuildFileStorage(space);
        var binaries = new BinariesConfigOperator(fileStorage);
        BuildConfig(fileStorage, binaries, experiments: null);

        if (bundles.LoadRemoteBundles)
            _ = new PeriodicBundlesLoader(bundles.IntervalBetweenDownloads, [configController]);
    }

    private FileStorageController BuildFileStorage(Guid space)
    {
        // What an older SDK has stored is of no use to this one.
        if (FileUtils.DirectoryDelete(KZPath.Bundles.LegacyBundles))
        {
            FileUtils.DirectoryDelete(KZPath.Bundles.FileStorage);
            FileUtils.FileDelete(KZPath.Bundles.FilesMeta);
        }

        var downloader = Measure("FileDownloader()", () => new FileDownloader(
            endpoints.DataStorage, space, settings!.AppIdString, settings.General.HttpRequestTimeout,
            settings.Bundles.MaxNumberOfSimultaneousDownloads, applicationVersion.ToString(), "2.8.2"));
        return Measure("FileStorageController()", () => new FileStorageController(downloader, KZFiles.IsFileNeededToDownload));
    }

    private void BuildConfig(FileStorageController fileStorage, BinariesConfigOperator binaries, IExperimentsTree? experiments)
    {
        Measure("InventoryItemListController()", () => new InventoryItemListController());
        var testValues = settings!.Debug.AllowMonitoringWithKzLiveDefine ? new ConfigTestVariablesController() : null;
        configController = Measure("ConfigController()", () => new ConfigController(
            fileStorage, binaries, formulaCalculator, KZConfig.CustomAvailabilityChecking, experiments, null, testValues));
        NoteVersion();
        configController.OnConfigApplied += (_, _) => NoteVersion();

        void NoteVersion() => traitsController.SetIntTrait("$Device.ConfigVersion", configController.Version, UpdateTraitType.OverrideIfExists);
    }
}
