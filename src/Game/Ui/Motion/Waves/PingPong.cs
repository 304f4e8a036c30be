namespace Game;

/// <summary>Something that goes to and fro on a sine. It keeps real time, so that a paused game still breathes.</summary>
public abstract class PingPong : Component
{
    /// <summary>Cycles in a second.</summary>
    public float frequency = 1;

    /// <summary>In cycles.</summary>
    public float timeOffset;

    /// <summary>Keeps copies of one template out of step.</summary>
    public bool randomTimeOffset;

    /// <summary>In radians.</summary>
    protected float Phase => PhaseAt(frequency);

    /// <summary>A second wave of no frequency is no wave, whatever the offset.</summary>
    protected float SecondPhase(float cycles) => cycles == 0 ? 0 : PhaseAt(cycles);

    protected override void OnStarted()
    {
        if (randomTimeOffset)
            timeOffset = Whim.Range(0, 50);
    }

    // Whole cycles go before the number is narrowed, or it would stutter after some hours.
    private float PhaseAt(float cycles) => (float)(((Time.RealNow * cycles) + timeOffset) % 1 * Math.Tau);
}
