namespace Game;

/// <summary>Lets a clip, which only knows fractions, choose an animator's state by a whole number.</summary>
public sealed class AnimatorValueSetter : Component
{
    /// <summary>None takes the one on the same object.</summary>
    public Animator? animator;

    /// <summary>The parameter.</summary>
    public string variable = "";

    /// <summary>It counts once it has stood still for a frame, so the numbers on a clip's way are never set.</summary>
    public float value;

    private float _cachedFloatValue;
    private int cachedValue;

    protected override void OnEnabled()
    {
        if (animator == null)
            animator = GetComponent<Animator>();
        Write();
    }

    protected override void OnFrame()
    {
        if (value != _cachedFloatValue)
            _cachedFloatValue = value;
        else if ((int)value != cachedValue)
            Write();
    }

    private void Write() => animator!.SetInteger(variable, cachedValue = (int)value);
}
