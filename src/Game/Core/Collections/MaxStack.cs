using System.Collections;

namespace Game;

/// <summary>A stack that remembers only so much: a full one forgets its oldest value for a new one.</summary>
public sealed class MaxStack<T>(int maxSize) : IEnumerable<T>
{
    private readonly List<T> values = [];

    public int Count => values.Count;

    public void Push(T value)
    {
        if (values.Count == maxSize)
            values.RemoveAt(0);
        values.Add(value);
    }

    public T Pop()
    {
        var top = Peek();
        values.RemoveAt(values.Count - 1);
        return top;
    }

    public T Peek() => values.Count > 0 ? values[^1] : throw new InvalidOperationException("The Stack is empty");

    public bool IsTop(T value) => Count > 0 && EqualityComparer<T>.Default.Equals(Peek(), value);

    public void Clear() => values.Clear();

    /// <summary>Takes a value out wherever it lies, as often as it is there.</summary>
    public void ForceRemoveAll(T value) => values.RemoveAll(other => EqualityComparer<T>.Default.Equals(other, value));

    /// <summary>From the top down.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        for (var i = values.Count - 1; i >= 0; i--)
            yield return values[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
