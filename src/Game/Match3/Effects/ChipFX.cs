namespace Game;

/// <summary>Gives an effect the looks of the piece that it belongs to.</summary>
public abstract class ChipFX : Component
{
    /// <summary>Whichever are set; if none is, those beside this component.</summary>
    public SpriteRenderer? mySpriteRenderer;

    public Particles? myParticleSystem;

    /// <summary>For an effect that stands apart from its piece.</summary>
    /// <param name="colour">The piece's id; nothing changes for one without colour.</param>
    public void Show(int colour)
    {
        if (colour >= 0 && colour < Chip.colors.Length)
            Apply(colour);
    }

    protected override void OnCreated()
    {
        if (mySpriteRenderer == null && myParticleSystem == null)
        {
            mySpriteRenderer = GetComponent<SpriteRenderer>();
            myParticleSystem = GetComponent<Particles>();
        }
    }

    protected override void OnStarted()
    {
        var chip = GetComponentInParent<Chip>();
        if (chip != null)
            Show(chip.id);
    }

    protected abstract void Apply(int colour);
}
