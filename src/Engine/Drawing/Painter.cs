using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Collects the triangles of one camera's picture in drawing order. What follows each other with the same material,
/// texture and clip becomes one command for the graphics card.
/// </summary>
public sealed class Painter
{
    private const int LargestBatch = ushort.MaxValue;

    private readonly List<Vertex> vertices = [];
    private readonly List<ushort> indices = [];
    private readonly List<DrawCommand> commands = [];
    private readonly Stack<Rect> clips = new();

    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    public ReadOnlySpan<ushort> Indices => CollectionsMarshal.AsSpan(indices);

    public ReadOnlySpan<DrawCommand> Commands => CollectionsMarshal.AsSpan(commands);

    /// <summary>Everything until the matching <see cref="PopClip"/> is cut to the rectangle, which is in world space.</summary>
    public void PushClip(Rect world) => clips.Push(clips.TryPeek(out var outer) ? outer.Intersect(world) : world);

    public void PopClip() => clips.Pop();

    /// <summary>Two triangles; corners in order around the quad.</summary>
    public void Quad(Material? material, Texture? texture, in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        var mesh = Add(material, texture, 4, 6);
        mesh.Vertices[0] = a;
        mesh.Vertices[1] = b;
        mesh.Vertices[2] = c;
        mesh.Vertices[3] = d;
        mesh.Triangle(0, 0, 1, 2);
        mesh.Triangle(1, 0, 2, 3);
    }

    /// <summary>Room for a mesh, to be filled before anything else is drawn.</summary>
    public Mesh Add(Material? material, Texture? texture, int vertexCount, int indexCount)
    {
        Rect? clip = clips.TryPeek(out var top) ? top : null;
        var last = commands.Count - 1;
        if (last < 0
            || !ReferenceEquals(commands[last].Material, material)
            || !ReferenceEquals(commands[last].Texture, texture)
            || commands[last].Clip != clip
            || vertices.Count - commands[last].FirstVertex + vertexCount > LargestBatch)
        {
            commands.Add(new DrawCommand(material, texture, clip, vertices.Count, indices.Count, 0));
            last++;
        }

        var firstVertex = vertices.Count;
        var firstIndex = indices.Count;
        CollectionsMarshal.SetCount(vertices, firstVertex + vertexCount);
        CollectionsMarshal.SetCount(indices, firstIndex + indexCount);
        commands[last] = commands[last] with { IndexCount = commands[last].IndexCount + indexCount };
        return new Mesh(
            CollectionsMarshal.AsSpan(vertices)[firstVertex..],
            CollectionsMarshal.AsSpan(indices)[firstIndex..],
            firstVertex - commands[last].FirstVertex);
    }

    internal void Clear()
    {
        vertices.Clear();
        indices.Clear();
        commands.Clear();
        clips.Clear();
    }

    /// <summary>The room that <see cref="Add"/> made.</summary>
    public readonly ref struct Mesh(Span<Vertex> vertices, Span<ushort> indices, int offset)
    {
        public Span<Vertex> Vertices { get; } = vertices;

        private readonly Span<ushort> indices = indices;

        /// <summary>Sets triangle number <paramref name="index"/> from the mesh's own vertex numbers.</summary>
        public void Triangle(int index, int a, int b, int c)
        {
            indices[index * 3] = (ushort)(a + offset);
            indices[(index * 3) + 1] = (ushort)(b + offset);
            indices[(index * 3) + 2] = (ushort)(c + offset);
        }
    }
}

/// <summary>A run of triangles that the graphics card draws in one go. Indices count from the first vertex.</summary>
public readonly record struct DrawCommand(
    Material? Material, Texture? Texture, Rect? Clip, int FirstVertex, int FirstIndex, int IndexCount);
