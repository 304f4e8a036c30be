using System.Collections.Generic;
using Vandrel.KZ.Core;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Bundles;

/// <summary>The files that came with the game. A package is read when one of its files is first asked for, and kept.</summary>
/// <param name="packages">By its location, the package that a file lies in.</param>
internal sealed class BuiltInFiles(Dictionary<string, string> packages)
{
    private readonly Dictionary<string, byte[]> cache = [];

    public bool Declares(string location) => packages.ContainsKey(location);

    /// <summary>Null for a file that did not come with the game.</summary>
    public byte[]? Read(string location)
    {
        if (cache.TryGetValue(location, out var bytes) || !packages.TryGetValue(location, out var id))
            return bytes;
        if (BinariesPackage.Load($"{FileStorageController.BINARIES_FOLDER}/{id}") is not { } package)
        {
            KZDebug.Bundles.LogError("FileStorageController:: Cannot find binary package \"{0}\", but it is declared in settings.", id);
            return null;
        }

        foreach (var (name, content) in package.Binaries)
            cache[name] = content;
        if (!cache.TryGetValue(location, out bytes))
            KZDebug.Bundles.LogError("FileStorageController:: File by path \"{0}\" exists in settings, but it is absent in resources.", location);
        return bytes;
    }
}
