using Engine;

namespace Vandrel.KZ.Tools;

/// <summary>Taps that follow each other quickly. A desktop has one pointer, so gestures with several fingers are never detected there.</summary>
public sealed class TapGestureDetector : GestureDetector
{
    private const double LongestPause = 0.3;

    private readonly int fingerCount;
    private readonly int targetTapCount;
    private double lastTap = double.NegativeInfinity;
    private int taps;

    public TapGestureDetector(int fingerCount, int targetTapCount)
    {
        Id = $"fingerCount{fingerCount}tapCount{targetTapCount}";
        this.fingerCount = fingerCount < 1 ? 1 : fingerCount;
        this.targetTapCount = targetTapCount < 2 ? 1 : targetTapCount;
    }

    public override void Reset() { }

    public override bool Read()
    {
        if (Input.WasPressed(MouseButton.Left))
        {
            taps = Time.UnscaledNow - lastTap <= LongestPause ? taps + 1 : 1;
            lastTap = Time.UnscaledNow;
        }

        return fingerCount == 1 && taps == targetTapCount && (Input.IsHeld(MouseButton.Left) || Input.WasPressed(MouseButton.Left));
    }
}
