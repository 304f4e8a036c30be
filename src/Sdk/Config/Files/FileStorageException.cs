using System;
using Vandrel.KZ.Bundles.Downloader;

namespace Vandrel.KZ.Bundles;

/// <summary>Why a file of a bundle is not to be had now.</summary>
public class FileStorageException(string message) : Exception(message);

/// <summary>No bundle has such a file.</summary>
public sealed class FileInfoNotFoundException(string location) : FileStorageException($"Can't find file info for file with location: \"{location}\".");

/// <summary>It is still to be downloaded.</summary>
public sealed class FileNotReadyException(string location, DownloadStatus status)
    : FileStorageException($"File \"{location}\" is not ready. Status: \"{status}\".");

/// <summary>Somebody else has removed it.</summary>
public sealed class FileNotFoundOnDiskException(string location) : FileStorageException($"File \"{location}\" is not found on disk. ");

/// <summary>It is not what was downloaded.</summary>
public sealed class FileCorruptedException(string location) : FileStorageException($"File \"{location}\" is corrupted. ");

public sealed class FileIsNotAssetBundleException(string location) : FileStorageException($"File \"{location}\" is not asset bundle. ");
