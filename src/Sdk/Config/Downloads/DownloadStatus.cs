using System.Collections.Generic;

namespace Vandrel.KZ.Bundles.Downloader;

public enum DownloadStatus
{
    NotDownloaded,
    DownloadInProgress,
    Ready,
}

/// <summary>Called on the thread of the download.</summary>
public delegate void ProgressCallback(long readyBytes, long totalBytes);

/// <summary>A file that the game does not need is left on the server until somebody asks for it.</summary>
public delegate bool IsFileNeededToDownloadDelegate(string fileName, Dictionary<string, string>? meta);
