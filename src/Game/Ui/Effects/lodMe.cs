using System.Numerics;

namespace Game;

/// <summary>Leaves parts of an effect out on a slow machine.</summary>
public sealed class lodMe : Component
{
    public SpriteRenderer? sprt;
    public Particles? part;
    public SceneObject? gameObj;
    public Transform? transformToScale;
    public Vector3 localScale = Vector3.One;
    public bool disableIfSlowOldDevice = true;

    /// <summary>Leaves the parts out on every machine, since the game uses the content for that platform.</summary>
    public bool disableIf_ANDROID;

    protected override void OnStarted()
    {
        if (!disableIf_ANDROID && !(disableIfSlowOldDevice && GraphicsHelper.CheckSlowOldDevice))
            return;
        if (sprt != null)
            sprt.Enabled = false;
        if (part != null)
            part.GetComponentsInChildren<Particles>().ForEach(static particles => particles.Stop());
        if (transformToScale != null)
            transformToScale.LocalScale = localScale;
        gameObj.SetActive(false);
    }
}
