namespace Game;

/// <summary>Shapes a number by a curve, and lets the last one run down when nothing more comes: a spin after the finger is gone.</summary>
public sealed class FloatValueConverter : DataAsset
{
    /// <summary>What each input is multiplied by.</summary>
    public Curve conversionCurve = Curve.Line;

    /// <summary>Lets the value run down at all.</summary>
    public bool decayToValue;

    /// <summary>Goes towards a target; otherwise the value follows <see cref="decayCurve"/>.</summary>
    public bool proportionalDecay;

    public float targetDecayValue;
    public float proportionalDecayFactor = 1;
    public Curve decayCurve = Curve.Line;

    private bool isDecaying;
    private float value;
    private float progress;

    /// <param name="input">While the value runs down, the time that has passed.</param>
    public float GetValue(float input)
    {
        if (!isDecaying || !decayToValue)
            return value = conversionCurve.Evaluate(input) * input;
        progress += input;
        if (!proportionalDecay)
            return value * decayCurve.Evaluate(progress);
        value += (targetDecayValue - value) * Math.Clamp(progress * proportionalDecayFactor, 0, 1);
        return value;
    }

    public void StartDecay()
    {
        isDecaying = true;
        progress = 0;
    }

    public void StopDecay() => isDecaying = false;
}
