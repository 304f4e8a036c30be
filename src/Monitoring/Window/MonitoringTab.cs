namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A page of the panel. It creates its content each time it is opened, and returns all rows to the pool when it is closed.</summary>
public abstract partial class MonitoringTab(RectTransform root, SceneObjectsPool pool)
{
    protected const string MUTATION_COLOR = "#008000ff";
    protected const string EXPERIMENT_COLOR = "#800080ff";

    private readonly List<PoolObject> spawnedObjects = [];

    /// <summary>The area that belongs to the page while it is open.</summary>
    public RectTransform Root => root;

    protected SceneObjectsPool Pool => pool;

    public abstract void Open();

    public virtual void Close()
    {
        foreach (var row in spawnedObjects)
            pool.ReturnObject(row);
        spawnedObjects.Clear();
        root.SceneObject.Active = false;
    }

    protected void Reopen()
    {
        Close();
        Open();
    }

    /// <summary>A row below all others, until the page is closed.</summary>
    protected T Spawn<T>() where T : PoolObject
    {
        var row = pool.GetObject<T>()!;
        row.Transform.SetAsLastSibling();
        spawnedObjects.Add(row);
        return row;
    }

    protected TextSceneObject CreateText(string text)
    {
        var line = Spawn<TextSceneObject>();
        line.SetValue(text);
        line.Transform.SetParent(root, keepWorldPlacement: false);
        line.Transform.SetAsLastSibling();
        return line;
    }
}
