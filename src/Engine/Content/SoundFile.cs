using System;
using System.Buffers.Binary;
using System.IO;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reads a sound from a pack: a WAV file of 16-bit samples, with its head as short as can be.</summary>
public static class SoundFile
{
    private const int HeadSize = 44;

    /// <returns>None when the pack has no such sound.</returns>
    /// <exception cref="ContentException">The pack is damaged.</exception>
    public static AudioClip? Read(Pack pack, string path)
    {
        var entry = $"sounds/{path}.wav";
        if (!pack.Contains(entry))
            return null;
        var head = new byte[HeadSize];
        var length = (pack.SizeOf(entry) - HeadSize) / sizeof(short);
        if (length > 0)
            pack.Read(entry, stream => stream.ReadExactly(head));
        if (!head.AsSpan().StartsWith("RIFF"u8) || !head.AsSpan(36).StartsWith("data"u8) || head[34] != 16)
            throw new ContentException(pack.Name, $"\"{entry}\" is not a sound that the content build wrote");

        int channels = head[22], rate = BinaryPrimitives.ReadInt32LittleEndian(head.AsSpan(24));
        if (channels is not (1 or 2) || rate <= 0 || length % channels != 0)
            throw new ContentException(pack.Name, $"\"{entry}\" has an impossible form");
        return new AudioClip(Ahead.Read(() => ReadSamples(pack, entry, length)), length / channels, channels, rate);
    }

    private static short[] ReadSamples(Pack pack, string entry, int length)
    {
        var samples = new short[length];
        try
        {
            pack.Read(entry, stream =>
            {
                stream.ReadExactly(stackalloc byte[HeadSize]);
                stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
            });
        }
        catch (ContentException fault)
        {
            // The pack has changed since the sound was found. Whoever plays it hears nothing, and the game goes on.
            EngineLog.Error(fault.Message);
        }

        return samples;
    }
}
