namespace Game;

/// <summary>What lists can do, for arrays.</summary>
public static class CollectionExtensions
{
    /// <summary>-1 when it is not there.</summary>
    public static int IndexOf<T>(this T[] source, T obj) => Array.IndexOf(source, obj);

    /// <summary>A new array; the old one stays as it is.</summary>
    public static T[] RemoveAt<T>(this T[] source, int index) => [.. source[..index], .. source[(index + 1)..]];
}
