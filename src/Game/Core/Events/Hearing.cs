namespace SharedCore;

/// <summary>
/// Listening that ends by itself: with the next <c>OnDisabled</c> if <c>OnEnabled</c> began it, else when the component
/// goes.
/// </summary>
public static class Hearing
{
    public static void Hear(this Component listener, EventKey key, Action handler) =>
        listener.Hear(key.Name, handler);

    public static void Hear<T>(this Component listener, EventKey<T> key, Action<T> handler) =>
        listener.Hear(key.Name, handler);

    public static void Hear<T1, T2>(this Component listener, EventKey<T1, T2> key, Action<T1, T2> handler) =>
        listener.Hear(key.Name, handler);

    public static void Hear<T1, T2, T3>(this Component listener, EventKey<T1, T2, T3> key, Action<T1, T2, T3> handler) =>
        listener.Hear(key.Name, handler);

    public static void Hear<T1, T2, T3, T4>(this Component listener, EventKey<T1, T2, T3, T4> key, Action<T1, T2, T3, T4> handler) =>
        listener.Hear(key.Name, handler);

    /// <summary>For events that a designer names.</summary>
    public static void Hear(this Component listener, string eventType, Action handler)
    {
        Messenger.AddListener(eventType, handler);
        listener.AtEnd(() => Messenger.RemoveListener(eventType, handler));
    }

    /// <inheritdoc cref="Hear(Component, string, Action)"/>
    public static void Hear<T>(this Component listener, string eventType, Action<T> handler)
    {
        Messenger.AddListener(eventType, handler);
        listener.AtEnd(() => Messenger.RemoveListener(eventType, handler));
    }

    /// <inheritdoc cref="Hear(Component, string, Action)"/>
    public static void Hear<T1, T2>(this Component listener, string eventType, Action<T1, T2> handler)
    {
        Messenger.AddListener(eventType, handler);
        listener.AtEnd(() => Messenger.RemoveListener(eventType, handler));
    }

    /// <inheritdoc cref="Hear(Component, string, Action)"/>
    public static void Hear<T1, T2, T3>(this Component listener, string eventType, Action<T1, T2, T3> handler)
    {
        Messenger.AddListener(eventType, handler);
        listener.AtEnd(() => Messenger.RemoveListener(eventType, handler));
    }

    /// <inheritdoc cref="Hear(Component, string, Action)"/>
    public static void Hear<T1, T2, T3, T4>(this Component listener, string eventType, Action<T1, T2, T3, T4> handler)
    {
        Messenger.AddListener(eventType, handler);
        listener.AtEnd(() => Messenger.RemoveListener(eventType, handler));
    }
}
