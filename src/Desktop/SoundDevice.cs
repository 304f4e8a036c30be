using System;
using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>Lets the sound card pull its buffers from the world's mixer. Without a card the mixer keeps time by itself.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int Rate = 44100;

    // Short enough that a tap is heard when it is felt.
    private const int BufferFrames = 1024;

    private static volatile Mixer? source;

    private readonly AudioStream stream;

    public SoundDevice(Mixer mixer)
    {
        if (!HasCard())
            return;
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return;
        Raylib.SetAudioStreamBufferSizeDefault(BufferFrames);
        stream = Raylib.LoadAudioStream(Rate, 32, 2);
        source = mixer;
        mixer.HasDevice = true;
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    public void Dispose()
    {
        if (source is not { } mixer)
            return;
        mixer.HasDevice = false;
        source = null;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }

    /// <summary>On Linux the search for a card that is not there writes pages to the console.</summary>
    private static bool HasCard() =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/dev/snd")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        || Directory.Exists($"{Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")}/pulse");

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var samples = new Span<float>(buffer, (int)frames * 2);
        if (source is { } mixer)
            mixer.Fill(samples, Rate);
        else
            samples.Clear();
    }
}
