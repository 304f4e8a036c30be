namespace Game;

/// <summary>Gives an effect another picture for each colour: green pieces burst into leaves, red ones into petals.</summary>
public class ChipFXmaterialSwapper : ChipFX
{
    public Sprite? Green;
    public Sprite? Orange;
    public Sprite? White;
    public Sprite? Blue;
    public Sprite? Yellow;
    public Sprite? Red;
    public Sprite? Purple;
    public Sprite? Pink;
    public Sprite? Barrel;

    protected override void Apply(int colour)
    {
        var picture = new[] { Green, Orange, White, Blue, Yellow, Red, Purple, Pink, Barrel }[colour];
        if (mySpriteRenderer != null)
            mySpriteRenderer.Sprite = picture;
        else if (myParticleSystem != null)
            myParticleSystem.Sprite = picture;
    }
}
