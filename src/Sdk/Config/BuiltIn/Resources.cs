using System.Collections.Generic;
using System.Linq;
using Engine;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.General;

/// <summary>A JSON text that the content build has made.</summary>
public sealed record TextScriptableObject(string Text)
{
    /// <summary>Null when the game came without it.</summary>
    public static TextScriptableObject? Load(string path) =>
        EngineThreadSafeAPI.ResourceLoad<FileAsset>(path + ".json") is var file && file != null ? new TextScriptableObject(file.Text) : null;
}

/// <summary>Files of bundles that came with the game, by their locations.</summary>
public sealed record BinariesPackage(Dictionary<string, byte[]> Binaries)
{
    /// <summary>On any thread. Null when the game came without it.</summary>
    public static BinariesPackage? Load(string path)
    {
        if (Assets.ReadFile(path + ".zip") is not { } bytes)
            return null;
        var pack = Pack.Open(path, bytes);
        return new BinariesPackage(pack.Entries.ToDictionary(location => location, pack.Read));
    }
}
