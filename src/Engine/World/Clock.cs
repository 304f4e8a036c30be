using System;
using System.Diagnostics;

namespace Engine;

internal sealed class Clock
{
    /// <summary>After a stall the game goes on where it was instead of jumping ahead.</summary>
    public const float LongestStep = 0.1f;

    private const float Smoothing = 0.2f;

    /// <summary>A third of a frame; drawing takes its share too.</summary>
    private static readonly TimeSpan Busy = TimeSpan.FromMilliseconds(6);

    private long began;

    public float Delta { get; private set; }

    public float SmoothDelta { get; private set; }

    public float UnscaledDelta { get; private set; }

    public double Now { get; private set; }

    public double UnscaledNow { get; private set; }

    public double RealNow { get; private set; }

    public long Frame { get; private set; }

    public float Scale { get; set; } = 1;

    /// <summary>Where nobody looks, every frame has: what a machine can do must not change what happens.</summary>
    public bool HasSpareTime => !World.Current.Platform.Graphics.IsSeen || Stopwatch.GetElapsedTime(began) < Busy;

    public void Advance(float elapsed)
    {
        began = Stopwatch.GetTimestamp();
        Frame++;
        RealNow += elapsed;
        UnscaledDelta = Math.Clamp(elapsed, 0, LongestStep);
        UnscaledNow += UnscaledDelta;
        Delta = UnscaledDelta * Scale;
        Now += Delta;
        SmoothDelta = Frame == 1 ? Delta : SmoothDelta + ((Delta - SmoothDelta) * Smoothing);
    }
}
