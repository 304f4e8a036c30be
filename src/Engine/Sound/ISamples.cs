namespace Engine;

/// <summary>What a voice reads: samples from -32768 to 32767, channels side by side.</summary>
internal interface ISamples
{
    short this[int index] { get; }
}
