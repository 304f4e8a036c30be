using System;

namespace Vandrel.KZ.Bundles;

/// <summary>Why a file of the configuration is not to be had now.</summary>
public abstract class FileException(string message) : Exception(message);

/// <summary>The configuration names no such file.</summary>
public sealed class FileInfoNotFoundException(string path) : FileException($"No file is declared at {path}.");

/// <summary>It is still to be downloaded.</summary>
public sealed class FileNotReadyException(string path) : FileException($"The file of {path} is not downloaded yet.");

/// <summary>Somebody else has removed it.</summary>
public sealed class FileNotFoundOnDiskException(string path) : FileException($"The file of {path} is no longer on the disk.");

/// <summary>It is not what was downloaded.</summary>
public sealed class FileCorruptedException(string path) : FileException($"The file of {path} has been damaged.");
