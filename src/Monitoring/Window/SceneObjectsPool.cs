namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>The rows that all tabs share. There are never more of a kind than were once shown at the same time.</summary>
public sealed class SceneObjectsPool
{
    private readonly Dictionary<Type, PoolStorage> objects = [];

    /// <summary>The first template of a kind stays.</summary>
    public void InitPool(PoolObject reference, Transform parent, int initialCount = 0)
    {
        if (objects.ContainsKey(reference.GetType()))
            return;
        var storage = objects[reference.GetType()] = new PoolStorage(reference, parent);
        for (var i = 0; i < initialCount; i++)
            storage.Return(storage.Create());
    }

    /// <summary>Null for a kind that has no template.</summary>
    public T? GetObject<T>() where T : PoolObject => objects.GetValueOrDefault(typeof(T))?.Take() as T;

    /// <summary>It stays where it is, unseen.</summary>
    public void ReturnObject(PoolObject obj) => objects.GetValueOrDefault(obj.GetType())?.Return(obj);

    private sealed class PoolStorage(PoolObject reference, Transform parent)
    {
        private readonly Stack<PoolObject> objects = new();

        public PoolObject Create() => EngineObject.Instantiate(reference, parent);

        public PoolObject Take()
        {
            var taken = objects.TryPop(out var idle) ? idle : Create();
            taken.Enable();
            return taken;
        }

        public void Return(PoolObject obj)
        {
            obj.Disable();
            obj.ResetState();
            objects.Push(obj);
        }
    }
}
