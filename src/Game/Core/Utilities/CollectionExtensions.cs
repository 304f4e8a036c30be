namespace Game;

/// <summary>Methods of lists, for arrays.</summary>
public static class CollectionExtensions
{
    /// <summary>-1 if the array does not contain the item.</summary>
    public static int IndexOf<T>(this T[] source, T obj) => Array.IndexOf(source, obj);

    /// <summary>A new array; the old one stays as it is.</summary>
    public static T[] RemoveAt<T>(this T[] source, int index) => [.. source[..index], .. source[(index + 1)..]];
}
