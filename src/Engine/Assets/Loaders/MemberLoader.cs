using System.Collections.Generic;

namespace Engine;

/// <summary>Files whose extension determines their type. Their lines are the members of that type.</summary>
internal sealed class MemberLoader<T>(string folder, string ending) : IAssetLoader
    where T : Asset, new()
{
    public object? Read(AssetBundle bundle, string path) => bundle.ReadLines($"{folder}/{path}{ending}");

    public EngineObject Make(AssetBundle bundle, string path, object read)
    {
        var asset = new T();
        var lines = (List<ContentLine>)read;
        if (lines.Count > 0)
        {
            var scope = new ContentScope(bundle, lines[0].File);
            bundle.Library.Queue.Add(() => new ValueReader(bundle.Library, scope).Fill(asset, lines));
        }

        return asset;
    }

    public EngineObject? StandIn(string path) => new T();
}
