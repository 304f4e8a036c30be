using System;
using System.IO;
using System.IO.MemoryMappedFiles;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// The pixels of a picture until the graphics card has them. The system takes their memory back at once: an atlas page has 16 MB,
/// and in collected memory each would stay for minutes.
/// </summary>
public sealed unsafe class Pixels : IDisposable
{
    private readonly SafeMemoryMappedViewHandle place;
    private readonly int size;

    public Pixels(int size)
    {
        this.size = size;
        using var memory = MemoryMappedFile.CreateNew(null, Math.Max(1, size));
        place = memory.CreateViewAccessor(0, size).SafeMemoryMappedViewHandle;
    }

    public Pixels(ReadOnlySpan<byte> bytes) : this(bytes.Length) => bytes.CopyTo(Bytes);

    /// <summary>Gone when this is.</summary>
    public Span<byte> Bytes => new((void*)place.DangerousGetHandle(), size);

    /// <summary>The first so many bytes, for readers of streams.</summary>
    public Stream Open(int length) => new UnmanagedMemoryStream(place, 0, length);

    /// <summary>Does nothing when the garbage collector has been there, or gets there in this moment: a lost picture is released beside it.</summary>
    public void Dispose() => place.Dispose();
}
