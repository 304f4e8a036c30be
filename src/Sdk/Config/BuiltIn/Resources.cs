using Engine;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.General;

/// <summary>A JSON text that the content build has made.</summary>
public sealed record TextScriptableObject(string Text)
{
    /// <summary>Null if the game came without this text.</summary>
    public static TextScriptableObject? Load(string path)
    {
        var file = EngineThreadSafeAPI.ResourceLoad<FileAsset>(path + ".json");
        return file != null ? new TextScriptableObject(file.Text) : null;
    }
}

/// <summary>Files of bundles that came with the game, by their locations.</summary>
public sealed record BinariesPackage(Pack Binaries)
{
    /// <summary>Can be called on any thread. Null if the game came without this package.</summary>
    public static BinariesPackage? Load(string path) => Assets.OpenPack(path + ".zip") is { } pack ? new BinariesPackage(pack) : null;
}
