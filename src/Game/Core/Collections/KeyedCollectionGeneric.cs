using System.Collections.ObjectModel;

namespace SharedCore.Core;

/// <summary>A list that also finds its items by a key, which it reads from each item.</summary>
public class KeyedCollectionGeneric<TKey, TValue> : KeyedCollection<TKey, TValue> where TKey : notnull
{
    private readonly Func<TValue, TKey> _itemKey;

    public KeyedCollectionGeneric(Func<TValue, TKey> itemKey, IEqualityComparer<TKey>? comparer = null)
        : base(comparer)
    {
        ArgumentNullException.ThrowIfNull(itemKey);
        _itemKey = itemKey;
    }

    protected override TKey GetKeyForItem(TValue item) => _itemKey(item);
}
