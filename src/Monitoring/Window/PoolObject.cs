namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A part of the panel that comes from the <see cref="SceneObjectsPool"/> and goes back there.</summary>
public abstract class PoolObject : Component
{
    public virtual void Enable() => SceneObject.Active = true;

    public virtual void Disable() => SceneObject.Active = false;

    /// <summary>Forgets whom it has served.</summary>
    public virtual void ResetState() { }
}
