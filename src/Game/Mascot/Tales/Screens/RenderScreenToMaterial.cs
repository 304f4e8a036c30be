namespace Game;

/// <summary>
/// Renders a story into the texture of a material. Unlike <see cref="BakeBackground"/>, it does not change the camera's visible layers.
/// </summary>
public sealed class RenderScreenToMaterial : Baker
{
    public static RenderScreenToMaterial? Instance { get; private set; }

    /// <inheritdoc cref="BakeBackground.OptimizationRatio"/>
    public static float OptimizationRatio { get; set; } = 1;

    public void ReinitGraphicResources() => ProvidePicture(OptimizationRatio);

    public void SetStateBakeBackground(bool bakeOn, bool forceRebake)
    {
        if (!forceRebake && bakeOn == bakeState)
            return;
        if (!bakeOn)
            DeActivateBackRender(false);
        bakeState = takeHiResShot = bakeOn;
    }

    protected override void OnStarted()
    {
        Instance = this;
        base.OnStarted();
    }

    protected override void OnLateFrame()
    {
        if (!takeHiResShot && !IsTestKeyPressed)
            return;
        if (Camera == null)
            Camera = TalesManager.StoryCamera;
        ReinitGraphicResources();
        Bake();
    }
}
