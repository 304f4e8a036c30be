namespace Game;

/// <summary>For lists that begin with the greatest.</summary>
public class ReverseComparer<T> : IComparer<T>
{
    public int Compare(T? x, T? y) => Comparer<T>.Default.Compare(y, x);
}
