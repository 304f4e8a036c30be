using System;
using Vandrel.KZ.Bundles;
using Vandrel.KZ.Bundles.Downloader;
using Vandrel.KZ.Core.Persistence;
using Vandrel.KZ.Mediator.Hash;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <param name="LocalPath">Where it lay.</param>
public readonly record struct KZRemovedFileInfo(string Location, string LocalPath);

/// <summary>What happens to the SDK's files. What happens during its start is told right after.</summary>
public static class KZFiles
{
    private static IsFileNeededToDownloadDelegate? isFileNeeded;
    private static KZBaseHashAlgorithm? hashAlgorithm;

    static KZFiles()
    {
        BundlePersistenceManager.WriteOnDiskFailed += failure => SafeCallbackAfterInit.Call(OnWriteBundleFileOnDiskFailed, failure);
        FileDownloader.WriteOnDiskFailed += failure => SafeCallbackAfterInit.Call(OnWriteBundleFileOnDiskFailed, failure);
        PersistenceManager.WriteOnDiskFailed += failure => SafeCallbackAfterInit.Call(OnWriteSdkStateFileOnDiskFailed, failure);
        SdkHelper.Ended += () =>
        {
            OnWriteBundleFileOnDiskFailed = OnWriteSdkStateFileOnDiskFailed = null;
            (OnFileRemoved, isFileNeeded, hashAlgorithm, Storage) = (null, null, null, null!);
        };
    }

    public static event Action<Exception>? OnWriteBundleFileOnDiskFailed;

    public static event Action<Exception>? OnWriteSdkStateFileOnDiskFailed;

    /// <summary>No bundle names it any more.</summary>
    public static event Action<KZRemovedFileInfo>? OnFileRemoved;

    /// <summary>Set it before the start. Without it, every file is needed.</summary>
    public static IsFileNeededToDownloadDelegate? IsFileNeededToDownload
    {
        get => isFileNeeded;
        set => isFileNeeded = SdkStateChecker.CheckNotInit("set \"IsFileNeededToDownload\" delegate") ? value : isFileNeeded;
    }

    /// <summary>Set it before the start. It is used when the settings choose <see cref="AvaliableHashAlgorithm.Custom"/>.</summary>
    public static KZBaseHashAlgorithm? CustomLocalFilesHashAlgorithm
    {
        get => hashAlgorithm;
        set => hashAlgorithm = SdkStateChecker.CheckNotInit("custom hash algorithm") ? value : hashAlgorithm;
    }

    internal static FileStorageController Storage { get; private set; } = null!;

    internal static void Inject(FileStorageController fileStorage)
    {
        Storage = fileStorage;
        fileStorage.OnFileRemoved += (location, path) => SafeCallbackAfterInit.Call(OnFileRemoved, new KZRemovedFileInfo(location, path));
    }
}
