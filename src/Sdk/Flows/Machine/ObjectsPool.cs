using System;
using System.Collections.Generic;

namespace Vandrel.KZ.Mediator.Pool;

/// <summary>Something that is used again. It forgets all about its last use first.</summary>
public interface IPoolable
{
    void BeforeReturnToPool();
}

/// <summary>Objects that wait to be used again, by their exact type.</summary>
public sealed class ObjectsPool(int capacity)
{
    private const int DEFAULT_STACK_CAPACITY = 10;

    private readonly Dictionary<Type, Stack<IPoolable>> objectsMap = new(capacity);

    public T Get<T>() where T : IPoolable, new()
    {
        if (!objectsMap.TryGetValue(typeof(T), out var waiting))
            objectsMap[typeof(T)] = waiting = new Stack<IPoolable>(DEFAULT_STACK_CAPACITY);
        return waiting.TryPop(out var used) ? (T)used : new T();
    }

    /// <summary>What nobody has ever asked for is not kept.</summary>
    public void ReturnObject(IPoolable obj)
    {
        if (!objectsMap.TryGetValue(obj.GetType(), out var waiting))
            return;
        obj.BeforeReturnToPool();
        waiting.Push(obj);
    }
}
