using System.Text;

namespace Engine;

/// <summary>A file as it is, by its whole path with folder and ending: levels, configuration, pictures that others made.</summary>
public sealed class FileAsset(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;

    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');
}

internal sealed class FileLoader : IAssetLoader
{
    public object? Read(AssetBundle bundle, string path) => bundle.ReadBytes(path);

    public EngineObject Make(AssetBundle bundle, string path, object read) => new FileAsset((byte[])read);

    public EngineObject? StandIn(string path) => new FileAsset([]);
}
