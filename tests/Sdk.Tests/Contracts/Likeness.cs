using System.Collections;
using System.Linq;
using System.Reflection;

namespace Sdk.Tests.Contracts;

/// <summary>Compares contract values member by member; they have no equality of their own.</summary>
internal static class Likeness
{
    /// <summary>Where two values differ; null when they are alike.</summary>
    public static string? Difference(object? left, object? right, string path = "")
    {
        if (left == null || right == null || left.GetType() != right.GetType())
            return left == right ? null : $"{path}: {left ?? "null"} and {right ?? "null"}";
        if (left is string || left.GetType().IsValueType && left is not DictionaryEntry)
            return left.Equals(right) ? null : $"{path}: {left} and {right}";
        if (left is IDictionary map)
            return Difference(map.Keys.Cast<object>().ToList(), ((IDictionary)right).Keys.Cast<object>().ToList(), path + ".Keys")
                ?? Difference(map.Values.Cast<object>().ToList(), ((IDictionary)right).Values.Cast<object>().ToList(), path);
        if (left is IList list)
            return list.Count != ((IList)right).Count
                ? $"{path}: {list.Count} and {((IList)right).Count}"
                : list.Cast<object?>().Select((item, i) => Difference(item, ((IList)right)[i], $"{path}[{i}]")).FirstOrDefault(d => d != null);
        return left.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Select(p => Difference(p.GetValue(left), p.GetValue(right), path + "." + p.Name)).FirstOrDefault(d => d != null);
    }
}
