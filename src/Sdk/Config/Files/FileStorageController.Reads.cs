using System;
using System.IO;
using Engine;
using Vandrel.KZ.Bundles.Downloader;

namespace Vandrel.KZ.Bundles;

// What came with the game is always asked first.
public sealed partial class FileStorageController
{
    public KZBinaryStatus? GetFileAvailability(string location) =>
        builtIn.Read(location) is { } bytes ? new KZBinaryStatus(new BundledFileInfo(bytes.Length))
        : Find(location) is { } file ? new KZBinaryStatus(file)
        : null;

    public byte[] GetBinaryFileSync(string location) => ReadNow(location, checksHash: true);

    public AssetBundle GetAssetBundleFileSync(string location) =>
        Open(location, ReadNow(location, checksHash: false)) is var bundle && bundle != null ? bundle : throw new FileIsNotAssetBundleException(location);

    public void GetBinaryFileAsync(string location, Action<byte[]>? onSuccess, Action<Exception>? onFail) =>
        ReadOrDownload(location, checksHash: true, onSuccess, onFail);

    public void GetAssetBundleFileAsync(string location, Action<AssetBundle>? onSuccess, Action<Exception>? onFail)
    {
        ReadOrDownload(location, checksHash: false, Arrive, onFail);

        void Arrive(byte[]? bytes)
        {
            var bundle = Open(location, bytes);
            if (bundle == null)
                onFail?.Invoke(new FileIsNotAssetBundleException(location));
            else
                onSuccess?.Invoke(bundle);
        }
    }

    /// <summary>The location of an asset bundle ends with its name and its version.</summary>
    private static AssetBundle? Open(string location, byte[]? bytes)
    {
        try
        {
            return bytes == null ? null : AssetBundle.Open(location.Split('/') is [.., var name, _] ? name : location, bytes);
        }
        catch (ContentException)
        {
            return null;
        }
    }

    private byte[] ReadNow(string location, bool checksHash)
    {
        if (builtIn.Read(location) is { } bytes)
            return bytes;
        var file = Find(location) ?? throw new FileInfoNotFoundException(location);
        if (file.Status != DownloadStatus.Ready)
            throw new FileNotReadyException(location, file.Status);
        if (!File.Exists(file.GetAbsolutePath()))
            throw new FileNotFoundOnDiskException(location);
        return ReadSound(file, checksHash) ?? throw new FileCorruptedException(location);
    }

    private void ReadOrDownload(string location, bool checksHash, Action<byte[]>? onSuccess, Action<Exception>? onFail)
    {
        var bytes = builtIn.Read(location);
        if (bytes == null)
        {
            if (Find(location, onFail) is not { } file)
                return;
            if (IsStored(file) && (bytes = ReadSound(file, checksHash)) == null)
            {
                Erase(file.GetAbsolutePath());
                Report("File by path \"{0}\" is corrupted. Redownloading", location);
            }

            if (bytes == null)
            {
                InternalDownload(file, onSuccess, onFail);
                return;
            }
        }

        onSuccess?.Invoke(bytes);
    }

    /// <summary>Null when the file is not what was stored.</summary>
    private byte[]? ReadSound(FileInfo file, bool checksHash)
    {
        byte[] bytes = [];
        var path = file.GetAbsolutePath();
        var isSound = OnDisk(() => bytes = File.ReadAllBytes(path))
            && bytes.Length == file.TotalSize
            && (!checksHash || !hashController.HashEnabled || hashController.Compute(bytes, path) == file.LocalHash);
        return isSound ? bytes : null;
    }
}
