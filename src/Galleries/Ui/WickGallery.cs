using System.Numerics;

namespace Game;

/// <summary>Wick in all that he can wear, side by side, turning so that nothing can hide behind him.</summary>
public sealed class WickGallery : Component
{
    private const int Columns = 5;

    [Required]
    private SceneObject wick;

    [Required]
    private List<AssetByGuidBundleReference> styles = [];

    /// <summary>From one to the next.</summary>
    public Vector2 Step = new(1.2f, -2.1f);

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        yield return Wait.Until(static () => ContentAssistant.main != null);
        foreach (var (number, style) in styles.Index())
        {
            var copy = Transform.InstantiateChild(wick, preDisablePrefab: true, setChildActive: false);
            copy.Transform.LocalPosition = new Vector3(number % Columns * Step.X, number / Columns * Step.Y, 0);
            Instantiate(ContentAssistant.main!.LoadResource<SceneObject>(style)!, copy.Transform.FindDeep("Zazara"));
            copy.Active = true;
        }
    }
}
