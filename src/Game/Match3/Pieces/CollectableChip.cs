using Engine;

namespace Game;

/// <summary>What a piece is worth to a level that asks for it.</summary>
public partial class CollectableChip : Component
{
    public CollectionType type;

    /// <summary>Something else counts it, when it has reached where it goes.</summary>
    public bool isIndirectType;

    /// <summary>1, or 2 when enchanted.</summary>
    public int collectionCount = 1;

    [Runtime]
    public int collectionMultiplier = 1;

    public int GetCollectionValue() => collectionCount * collectionMultiplier;

    public bool isEnchanted() => collectionCount > 1;
}
