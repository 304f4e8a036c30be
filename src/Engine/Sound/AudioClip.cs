using System;

namespace Engine;

/// <summary>A recorded sound: 16-bit samples, channels side by side.</summary>
public sealed class AudioClip : Asset
{
    private readonly Lazy<short[]> samples;

    public AudioClip(short[] samples, int channels, int rate)
        : this(new Lazy<short[]>(samples), samples.Length / channels, channels, rate)
    {
    }

    /// <summary>A sound that another thread still reads.</summary>
    internal AudioClip(Lazy<short[]> samples, int frameCount, int channels, int rate) =>
        (this.samples, FrameCount, Channels, Rate) = (samples, frameCount, channels, rate);

    public short[] Samples => samples.Value;

    public int Channels { get; }

    /// <summary>Samples a second in each channel.</summary>
    public int Rate { get; }

    public int FrameCount { get; }

    /// <summary>In seconds.</summary>
    public float Length => FrameCount / (float)Rate;
}
