namespace Game;

public static class ObjectPoolEngineExtension
{
    /// <summary>The way to get rid of anything that comes and goes: back to its pool, or out of the world when it has none.</summary>
    public static void Recycle(this SceneObject? subject)
    {
        if (subject == null)
            return;
        var pooled = subject.GetComponent<PooledObject>();
        if (pooled != null)
            pooled.Recycle();
        else
            EngineObject.Destroy(subject);
    }

    public static void RecycleChildren(this Transform subject) => subject.KillChildren();

    public static void RecycleChildren(this SceneObject subject) => subject.KillChildren();
}
