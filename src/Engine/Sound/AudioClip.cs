namespace Engine;

/// <summary>A recorded sound: 16-bit samples, channels side by side.</summary>
public sealed class AudioClip(short[] samples, int channels, int rate) : Asset
{
    public short[] Samples { get; } = samples;

    public int Channels { get; } = channels;

    /// <summary>Samples a second in each channel.</summary>
    public int Rate { get; } = rate;

    public int FrameCount => Samples.Length / Channels;

    /// <summary>In seconds.</summary>
    public float Length => FrameCount / (float)Rate;
}
