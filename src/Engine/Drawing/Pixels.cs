using System;
using System.IO.MemoryMappedFiles;

namespace Engine;

/// <summary>
/// The pixels of a picture until the graphics card has them. The system takes their memory back at once: an atlas page has 16 MB,
/// and in collected memory each would stay for minutes.
/// </summary>
public sealed unsafe class Pixels : IDisposable
{
    private readonly MemoryMappedViewAccessor view;
    private readonly int size;

    public Pixels(int size)
    {
        this.size = size;
        using var memory = MemoryMappedFile.CreateNew(null, size);
        view = memory.CreateViewAccessor(0, size);
    }

    public Pixels(ReadOnlySpan<byte> bytes) : this(bytes.Length) => bytes.CopyTo(Bytes);

    /// <summary>Gone when this is.</summary>
    public Span<byte> Bytes => new((void*)view.SafeMemoryMappedViewHandle.DangerousGetHandle(), size);

    public void Dispose() => view.Dispose();
}
