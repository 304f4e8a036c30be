using System;
using Vandrel.KZ.Bundles;

namespace Vandrel.KZ;

/// <summary>The files that come with a game event, by their path inside its content.</summary>
public abstract class KZBaseGameEvent
{
    /// <exception cref="FileStorageException">The file is not to be had now.</exception>
    public abstract byte[] GetBinarySync(string path);

    /// <summary>Downloads the file if it has to. The callbacks come on the main thread.</summary>
    public abstract void GetBinaryAsync(string path, Action<byte[]> onSuccess, Action<Exception> onFailure);

    public abstract bool TryGetBinaryInfo(string path, out KZBinaryInfo info);
}
