using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using Engine;
using Vandrel.KZ.Core;
using Vandrel.KZ.Mediator.Native;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Bundles.Downloader;

/// <summary>The way to the content storage. A few downloads run at once and the others wait in line; none is tried again here.</summary>
public sealed class FileDownloader
{
    /// <summary>What no manifest announces is a manifest, or as small as one: room for tens of thousands of files.</summary>
    private const long LargestManifest = 16 << 20;

    private static bool isOffline;

    private readonly Queue<IEnumerator<Wait>> waiting = [];
    private readonly string endpoint;
    private readonly string userAgent;
    private readonly TimeSpan timeout;
    private readonly int limit;
    private int running;

    static FileDownloader() => SdkHelper.Ended += () => isOffline = false;

    /// <param name="space">The empty id for what all players get.</param>
    /// <param name="requestTimeout">In seconds.</param>
    public FileDownloader(Uri? storage, Guid space, string appId, int requestTimeout, int maxDownloads, string appVersion, string sdkVersion)
    {
        endpoint = storage == null ? "" : $"{storage.AbsoluteUri.TrimEnd('/')}/{appId}/{(space == Guid.Empty ? "" : $"spaces/{space}/")}";
        userAgent = $"App-{appVersion} SDK-{sdkVersion}";
        timeout = TimeSpan.FromSeconds(requestTimeout);
        limit = Math.Max(1, maxDownloads);
    }

    public static event Action<Exception>? WriteOnDiskFailed;

    /// <summary>While it is on, every download fails at once.</summary>
    public static void SetOfflineMode(bool isOn) => isOffline = isOn;

    /// <param name="size">What the manifest says; 0 for what is in none.</param>
    public void DownloadBytes(string relativePath, string? sha256, Action<byte[]>? onSuccess, Action<Exception>? onFail, long size = 0) =>
        Enqueue(relativePath, sha256, size, order => new Downloader(order), onSuccess, onFail);

    public void DownloadString(string relativePath, string? sha256, Action<string>? onSuccess, Action<Exception>? onFail) =>
        DownloadBytes(relativePath, sha256, AsText(onSuccess), onFail);

    /// <param name="location">The file that it goes into. What an earlier download has left there is not fetched again.</param>
    /// <param name="size">What the manifest says; 0 for what is in none.</param>
    public void AsyncDownloadBytes(
        string relativePath, string location, string? sha256, ProgressCallback? progress, Action<byte[]>? onSuccess, Action<Exception>? onFail, long size = 0) =>
        Enqueue(relativePath, sha256, size, order => new ResumableStreamDownloader(order, location, progress), onSuccess, onFail);

    public void AsyncDownloadString(
        string relativePath, string location, string? sha256, ProgressCallback? progress, Action<string>? onSuccess, Action<Exception>? onFail) =>
        AsyncDownloadBytes(relativePath, location, sha256, progress, AsText(onSuccess), onFail);

    /// <summary>How much a file may hold, packed or unpacked, by the size that its manifest gives.</summary>
    internal static long LimitOf(long size) => size > 0 ? Math.Min(size, ZipUtils.LargestContent) : LargestManifest;

    private static Action<byte[]> AsText(Action<string>? onSuccess) => bytes => onSuccess?.Invoke(Encoding.UTF8.GetString(bytes));

    private static IEnumerator<Wait> Run(BaseDownloader download, string url, Action<byte[]>? onSuccess, Action<Exception>? onFail)
    {
        download.Start();
        try
        {
            // Many arrive at once at the start, and whoever waits for them has much to do with each.
            do
                yield return Wait.SpareTime;
            while (!download.IsDone);
        }
        finally
        {
            download.Cancel();
        }

        if (download.Exception is IOException or UnauthorizedAccessException)
            SafeCallback.Call(WriteOnDiskFailed, download.Exception);
        if (download.Exception is { } failure)
            SafeCallback.Call(onFail, new DownloadErrorException(failure, url, download.ResponseCode));
        else
            SafeCallback.Call(onSuccess, download.Bytes!);
    }

    private void Enqueue(
        string relativePath, string? sha256, long size, Func<DownloadOrder, BaseDownloader> create, Action<byte[]>? onSuccess, Action<Exception>? onFail)
    {
        if (endpoint == "")
        {
            KZDebug.FileLoader.LogError("FileDownloader:: Downloader is not inited. Endpoint value is null or empty");
            onFail?.Invoke(new DownloaderNotInitedException());
            return;
        }

        waiting.Enqueue(Download(endpoint + relativePath));
        StartNext();

        IEnumerator<Wait> Download(string url)
        {
            if (isOffline)
                SafeCallback.Call(onFail, new OfflineModeException(url));
            else if (!Uri.TryCreate(url, UriKind.Absolute, out var address))
                SafeCallback.Call(onFail, new UriFormatException($"\"{url}\" is no address."));
            else
                yield return Wait.For(Run(create(new(address, timeout, sha256, LimitOf(size), NativeController.Platform.GetAvailableSpace(), userAgent)), url, onSuccess, onFail));
            running--;
            StartNext();
        }
    }

    private void StartNext()
    {
        if (running >= limit || !waiting.TryDequeue(out var download))
            return;
        running++;
        GlobalRoutineRunner.StartGlobalRoutine(download);
    }
}
