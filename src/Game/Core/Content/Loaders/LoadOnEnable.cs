namespace Game;

/// <summary>A part of a screen that is loaded only when its place is seen. All who name the same template share it.</summary>
public sealed class LoadOnEnable : Component
{
    private static readonly Claims loads = new();

    public string resourcePath = "";
    public bool AsyncLoad = true;

    /// <summary>The copy stays when the object is hidden.</summary>
    public bool LoadOnce = true;

    private Routine? loading;

    /// <summary>The copy is there.</summary>
    public event Action<SceneObject>? onEnableListener;

    /// <summary>The copy has gone.</summary>
    public event Action<SceneObject>? onDisableListener;

    /// <summary>How many copies are still to come.</summary>
    public static int loadOnEnablesActive => loads.Count;

    [Runtime]
    public SceneObject? instance { get; private set; }

    protected override void OnEnabled()
    {
        if (instance == null)
            loading = StartRoutine(Load());
    }

    protected override void OnDisabled()
    {
        loading?.Stop();
        if (LoadOnce && instance != null)
            return;
        Destroy(instance);
        instance = null;
        onDisableListener?.Invoke(SceneObject);
    }

    private IEnumerator<Wait> Load()
    {
        using var counted = loads.Take();
        var request = AsyncLoad ? Assets.LoadAsync<SceneObject>(resourcePath) : null;
        if (request != null)
            yield return Wait.For(request);
        instance = Transform.LoadFromResources(resourcePath);
        if (instance != null)
            onEnableListener?.Invoke(SceneObject);
    }
}
