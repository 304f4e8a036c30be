using System;
using System.IO;
using System.Linq;
using System.Text;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Core;
using Vandrel.KZ.Core.Persistence;
using Vandrel.KZ.Json;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Bundles.Downloader;

/// <summary>
/// Brings one bundle into its preparing folder: the manifest, then one by one the files that this machine does not have.
/// What an earlier load has left there is used.
/// </summary>
public sealed class BundleLoader
{
    public const string MANIFEST = "manifest.json";
    public const string MANIFEST_ZIP = "manifest.json.zip";
    public const string CONFIG = "config.json";

    private static readonly BundleFile Manifest = new() { Name = MANIFEST, File = new() { Location = MANIFEST }, Zip = new() { Location = MANIFEST_ZIP } };

    private readonly DeferredCall deferredCall = new(false, 15, 30, 45);
    private readonly FileStorageController fileStorage;
    private readonly SpeedManifest? preparingManifest;
    private readonly string localFolder;
    private readonly string urlFolder;
    private readonly string key;
    private readonly int maxRetries;
    private Load? load;

    /// <param name="key">Opens files that an older version has stored encrypted.</param>
    /// <param name="maxRetries">For each file.</param>
    public BundleLoader(string localFolder, string urlFolder, FileStorageController fileStorage, string key, int maxRetries = 3)
    {
        (this.localFolder, this.urlFolder, this.fileStorage, this.key, this.maxRetries) = (localFolder, urlFolder, fileStorage, key, maxRetries);
        BundlePersistenceManager.Load(key, Path.Combine(localFolder, MANIFEST), null, out preparingManifest, isLoggingError: false);
    }

    /// <param name="onFilesDownloadingStarted">The folder no longer holds a whole bundle.</param>
    public void Start(Action? onSuccess, Action<Exception>? onFail, Action? onFilesDownloadingStarted)
    {
        if (load != null)
        {
            KZDebug.Bundles.LogError("BundleLoader:: Can't start loading \"{0}\". Loading already in progress.", urlFolder);
            onFail?.Invoke(new InvalidOperationException("Loading already in progress."));
            return;
        }

        load = new Load(onSuccess, onFail, onFilesDownloadingStarted);
        Begin(Manifest);
    }

    private void Begin(BundleFile file)
    {
        load!.Retries = 0;
        deferredCall.Reset();
        Download(file);
    }

    private void Download(BundleFile file)
    {
        var form = file.Zip ?? file.File;
        fileStorage.FileDownloader.DownloadBytes(
            StringUtils.CombineUrl(urlFolder, form.Location), form.Sha256, bytes => Arrive(file, bytes), failure => Retry(file, failure));
    }

    private void Arrive(BundleFile file, byte[] bytes)
    {
        bool isWhole;
        try
        {
            if (file.Zip != null)
                bytes = ZipUtils.Decompress(bytes);
            isWhole = file == Manifest && ProcessManifest(bytes);
            if (!isWhole)
                FileStorageController.SavePreparingFile(Path.Combine(localFolder, FileStorageController.LocationToFileName(file.File.Location)), bytes);
        }
        catch (Exception failure)
        {
            // The same bytes would come again.
            End(failure);
            return;
        }

        if (isWhole)
            End(null);
        else if (BundleFolder.Holds(localFolder, file, key))
            Next();
        else
            Retry(file, new IOException($"File \"{file.File.Location}\" was not stored as its manifest describes it."));
    }

    /// <returns>Whether the folder holds this very bundle already.</returns>
    private bool ProcessManifest(byte[] bytes)
    {
        var manifest = IdlSerializer.Instance.Deserialize<SpeedManifest>(Encoding.UTF8.GetString(bytes)) ?? throw new InvalidDataException("The manifest is empty.");
        if (BundleFolder.FirstUnsafe(manifest) is { } stray)
            throw new InvalidDataException($"The manifest names \"{stray.File.Location}\", which is not a plain file name.");
        load!.Files = [.. manifest.Files];
        if (preparingManifest?.Version == manifest.Version && load.Files.All(IsAvailable))
            return true;

        // Said first: from here on, whoever would apply the folder must keep away from it.
        if (!load.HasStarted)
            load.OnFilesDownloadingStarted?.Invoke();
        load.HasStarted = true;
        if (preparingManifest == null)
            BundleFolder.Delete(localFolder);
        else if (preparingManifest.Version != manifest.Version)
            BundleFolder.Change(() => ClearAllBut(manifest));
        return false;
    }

    private void ClearAllBut(SpeedManifest manifest)
    {
        if (!Directory.Exists(localFolder))
            return;
        var kept = manifest.Files.Select(file => FileStorageController.LocationToFileName(file.File.Location)).Except([MANIFEST, CONFIG]).ToHashSet();
        foreach (var path in Directory.GetFiles(localFolder).Where(path => !kept.Contains(Path.GetFileName(path))))
            File.Delete(path);
    }

    private void Next()
    {
        load!.Index = Array.FindIndex(load.Files, load.Index + 1, file => !IsAvailable(file));
        if (load.Index >= 0)
            Begin(load.Files[load.Index]);
        else if (load.Files.All(IsAvailable))
            End(null);
        else if (load.Rounds++ < maxRetries)
            Next(); // Another bundle has let go of a file meanwhile.
        else
            End(new IOException($"The files of \"{urlFolder}\" do not stay on the disk."));
    }

    private bool IsAvailable(BundleFile file) =>
        file.DelayedDownload == true || fileStorage.IsFileExistOnDiskOrBundledOrNotNeededForClient(file) || BundleFolder.Holds(localFolder, file, key);

    private void Retry(BundleFile file, Exception failure)
    {
        if (DownloadErrorException.IsNotFound(failure) || load!.Retries++ >= maxRetries)
            End(failure);
        else
            deferredCall.Call(() => Download(file));
    }

    private void End(Exception? failure)
    {
        var ended = load!;
        load = null;
        if (failure == null)
            ended.OnSuccess?.Invoke();
        else
            ended.OnFail?.Invoke(failure);
    }

    /// <summary>How far a load has come, and who is to hear of it.</summary>
    private sealed record Load(Action? OnSuccess, Action<Exception>? OnFail, Action? OnFilesDownloadingStarted)
    {
        public BundleFile[] Files { get; set; } = [];
        public bool HasStarted { get; set; }
        public int Index { get; set; } = -1;
        public int Retries { get; set; }
        public int Rounds { get; set; }
    }
}
