using System.Text;

namespace Engine;

/// <summary>A file as it is, by its full path with folder and extension: a level, a configuration, a picture.</summary>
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
