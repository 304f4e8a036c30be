using System.Collections.Generic;
using System.Numerics;

namespace Engine;

public enum Blend
{
    /// <summary>Over what is there. Vertices with alpha 0 add light instead, so both can share a batch.</summary>
    Normal,
    Multiply,
    Opaque,
}

/// <summary>GLSL source in two parts. The engine supplies inputs, the camera and the lights.</summary>
public sealed class Shader(string vertex, string fragment) : Asset
{
    public string Vertex { get; } = vertex;

    public string Fragment { get; } = fragment;

    internal object? DeviceData { get; set; }
}

/// <summary>How triangles are coloured: a shader, its values and the way it mixes with the picture.</summary>
public sealed class Material : Asset
{
    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    /// <summary>None draws the texture times the vertex colour.</summary>
    public Shader? Shader { get; set; }

    public Blend Blend { get; set; }

    public IReadOnlyDictionary<string, Vector4> Values => values;

    public IReadOnlyDictionary<string, Texture> Textures => textures;

    /// <summary>Grows with each change, so that the device sends only what is new.</summary>
    internal int Version { get; private set; }

    public void Set(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    public void Set(string name, Color value) => Set(name, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(string name, Vector4 value)
    {
        values[name] = value;
        Version++;
    }

    public void Set(string name, Texture texture)
    {
        textures[name] = texture;
        Version++;
    }

    /// <summary>One of its own for a renderer that changes values which others must not see.</summary>
    public Material Copy()
    {
        var copy = new Material { Name = Name, Shader = Shader, Blend = Blend };
        foreach (var (name, value) in values)
            copy.Set(name, value);
        foreach (var (name, texture) in textures)
            copy.Set(name, texture);
        return copy;
    }
}
