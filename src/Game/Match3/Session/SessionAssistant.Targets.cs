using System.Collections.Generic;

namespace Game;

/// <summary>What the level asks for and how much of it is there.</summary>
public partial class SessionAssistant
{
    private readonly Dictionary<CollectionType, int> collectionTargetCounts = [];

    public void IncrementCollectionCount(CollectionType type, int increment) =>
        collectionTargetCounts[type] = GetCollectionCount(type) + increment;

    public int GetCollectionCount(CollectionType type) => collectionTargetCounts.GetValueOrDefault(type);
}
