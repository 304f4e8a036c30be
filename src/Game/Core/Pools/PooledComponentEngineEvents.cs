namespace Game;

/// <summary>Lets designers bind calls for when a copy leaves or returns to its pool, and name an event that returns it.</summary>
public class PooledComponentEngineEvents : PooledComponentInterface
{
    /// <summary>The event, without arguments, that returns the copy; empty for none.</summary>
    [Identity(typeof(EventKey))]
    public string RecycleWhenMessageRecieved = "";

    public bool DestroyThisComponentOnRecycle;

    /// <summary>A callback for code. It runs after the calls that designers have bound.</summary>
    public Action? onRetrieve;

    /// <inheritdoc cref="onRetrieve"/>
    public Action? onRecycle;

    public EventList onRetrieveEvent { get; } = new();

    public EventList onRecycleEvent { get; } = new();

    public override void OnRetrieve()
    {
        onRetrieveEvent.Invoke();
        onRetrieve?.Invoke();
    }

    public override void OnRecycle()
    {
        onRecycleEvent.Invoke();
        onRecycle?.Invoke();
        if (DestroyThisComponentOnRecycle)
            Destroy(this);
    }

    protected override void OnEnabled() => this.Hear(RecycleWhenMessageRecieved, OnMessage);

    private void OnMessage()
    {
        var self = GetComponentInParent<PooledObject>(includeInactive: true);
        if (self == null)
            SceneObject.Recycle();
        else if (self.Active)
            self.Recycle();
    }
}
