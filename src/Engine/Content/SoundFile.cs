using System;
using System.Buffers.Binary;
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
        var file = pack.Read(entry).AsSpan();
        if (file.Length < HeadSize || !file.StartsWith("RIFF"u8) || !file[36..].StartsWith("data"u8) || file[34] != 16)
            throw new ContentException(pack.Name, $"\"{entry}\" is not a sound that the content build wrote");

        int channels = file[22], rate = BinaryPrimitives.ReadInt32LittleEndian(file[24..]);
        var samples = MemoryMarshal.Cast<byte, short>(file[HeadSize..]);
        if (channels is not (1 or 2) || rate <= 0 || samples.Length == 0 || samples.Length % channels != 0)
            throw new ContentException(pack.Name, $"\"{entry}\" has an impossible form");
        return new AudioClip(samples.ToArray(), channels, rate);
    }
}
