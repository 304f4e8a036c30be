namespace Game;

/// <summary>Holds the material of the board's cells, which shows the backdrop through them whatever lies between.</summary>
public sealed class TransMat : MonoSingleton<TransMat>
{
    private const float UsualBackScale = 11.34f;

    public Material? SlotMaterial;

    /// <summary>Until a level brings its backdrop.</summary>
    public Sprite? someSmallTexture;

    /// <summary>Cells that are there already keep the backdrop that they have.</summary>
    /// <param name="height">Of the backdrop, in world units.</param>
    public void ShowThrough(Texture backdrop, float height)
    {
        if (SlotMaterial == null)
            return;
        SlotMaterial = SlotMaterial.Copy();
        SlotMaterial.Set("_BackTex", backdrop);
        SlotMaterial.Set("_BackScale", height);
        SlotMaterial.Set("_AspectK", (float)Screen.Width / Screen.Height);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (someSmallTexture != null)
            ShowThrough(someSmallTexture.Texture, UsualBackScale);
    }
}
