namespace Game;

/// <summary>Lets one track of a clip fade all texts and images below an object.</summary>
public sealed class AlphaValueSetter : Component
{
    public float value;

    private List<Graphic> graphics = [];
    private float cachedValue;

    protected override void OnCreated() => graphics = GetComponentsInChildren<Graphic>(includeInactive: true);

    protected override void OnEnabled() => Write();

    protected override void OnFrame()
    {
        if (value != cachedValue)
            Write();
    }

    private void Write()
    {
        cachedValue = value;
        foreach (var graphic in graphics)
            graphic.Color = graphic.Color with { A = value };
    }
}
