using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Vandrel.KZ.Core;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Bundles;

/// <summary>The files that came with the game. Their packages are large, and read before somebody asks.</summary>
/// <param name="packages">By its location, the package that a file lies in.</param>
internal sealed class BuiltInFiles(Dictionary<string, string> packages)
{
    private readonly Dictionary<string, Lazy<BinariesPackage?>> contents = packages.Values.Distinct().ToDictionary(
        id => id, id => Ahead.Read(() => BinariesPackage.Load($"{FileStorageController.BINARIES_FOLDER}/{id}")));

    public bool Declares(string location) => packages.ContainsKey(location);

    /// <summary>Null for a file that did not come with the game.</summary>
    public byte[]? Read(string location)
    {
        if (!packages.TryGetValue(location, out var id))
            return null;
        if (contents[id].Value is not { } package)
        {
            KZDebug.Bundles.LogError("FileStorageController:: Cannot find binary package \"{0}\", but it is declared in settings.", id);
            return null;
        }

        if (package.Binaries.TryGetValue(location, out var bytes))
            return bytes;
        KZDebug.Bundles.LogError("FileStorageController:: File by path \"{0}\" exists in settings, but it is absent in resources.", location);
        return null;
    }
}
