using System;
using System.Buffers;
using System.IO;
using System.Text;

namespace Rpc.Marshaller;

/// <summary>
/// Collects a message in a borrowed buffer, so that its text is all that has to be made. The platform's writer
/// gathers pieces, at nearly half the time that writing a message takes.
/// </summary>
internal sealed class TextBuffer : TextWriter
{
    private char[] buffer = ArrayPool<char>.Shared.Rent(4096);
    private int length;

    public override Encoding Encoding => Encoding.Unicode;

    public ReadOnlySpan<char> Content => buffer.AsSpan(0, length);

    public void Clear() => length = 0;

    public override void Write(char value)
    {
        if (length == buffer.Length)
            Grow(1);
        buffer[length++] = value;
    }

    public override void Write(string? value) => Write(value.AsSpan());

    public override void Write(char[] source, int index, int count) => Write(source.AsSpan(index, count));

    public override void Write(ReadOnlySpan<char> value)
    {
        if (value.Length > buffer.Length - length)
            Grow(value.Length);
        value.CopyTo(buffer.AsSpan(length));
        length += value.Length;
    }

    public override string ToString() => new(Content);

    protected override void Dispose(bool disposing)
    {
        ArrayPool<char>.Shared.Return(buffer);
        buffer = [];
    }

    private void Grow(int wanted)
    {
        var larger = ArrayPool<char>.Shared.Rent(Math.Max(buffer.Length * 2, length + wanted));
        buffer.AsSpan(0, length).CopyTo(larger);
        ArrayPool<char>.Shared.Return(buffer);
        buffer = larger;
    }
}
