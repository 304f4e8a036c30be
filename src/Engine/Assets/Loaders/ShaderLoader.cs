using System.Text;

namespace Engine;

/// <summary>A `.frag` file, and a `.vert` file of the same name if the shader also moves vertices.</summary>
internal sealed class ShaderLoader : IAssetLoader
{
    public object? Read(AssetBundle bundle, string path)
    {
        var fragment = bundle.ReadBytes($"shaders/{path}.frag");
        var vertex = bundle.ReadBytes($"shaders/{path}.vert");
        return fragment == null ? null : (Text(vertex ?? []), Text(fragment));

        static string Text(byte[] bytes) => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
    }

    public EngineObject Make(AssetBundle bundle, string path, object read)
    {
        var (vertex, fragment) = ((string, string))read;
        return new Shader(vertex, fragment);
    }

    public EngineObject? StandIn(string path) => new Shader("", "");
}
