namespace Game;

/// <summary>For parts of pooled objects: what must begin afresh each time does so here, since they are created only once.</summary>
public abstract class PooledComponentInterface : Component
{
    /// <summary>Right before the copy appears.</summary>
    public abstract void OnRetrieve();

    /// <summary>Right before it goes to rest.</summary>
    public abstract void OnRecycle();
}
