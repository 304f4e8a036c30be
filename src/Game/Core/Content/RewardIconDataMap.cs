namespace Game;

/// <summary>How rewards and prices look: icons and templates by the names of their types.</summary>
public sealed class RewardIconDataMap : DataAsset
{
    private Dictionary<string, Sprite>? map;
    private Dictionary<string, SceneObject>? mapPrefab;
    private Dictionary<string, Sprite>? offerCostTypeMap;

    public KeySprite[] OfferCostTypeList = [];
    public KeySprite[] RewardIconsList = [];
    public KeyPrefab[] RewardPrefabsList = [];

    public Dictionary<string, Sprite> Map => map ??= Index(RewardIconsList.Select(entry => (entry.key, entry.sprite)));

    public Dictionary<string, SceneObject> MapPrefab => mapPrefab ??= Index(RewardPrefabsList.Select(entry => (entry.key, entry.prefab)));

    public Dictionary<string, Sprite> OfferCostTypeMap => offerCostTypeMap ??= Index(OfferCostTypeList.Select(entry => (entry.key, entry.sprite)));

    /// <summary>Of entries with the same key the last one counts.</summary>
    private static Dictionary<string, T> Index<T>(IEnumerable<(string Key, T Value)> entries)
    {
        Dictionary<string, T> looks = [];
        foreach (var (key, look) in entries)
            looks[key] = look;
        return looks;
    }

    public readonly record struct KeySprite(string key, Sprite sprite);

    public readonly record struct KeyPrefab(string key, SceneObject prefab);
}
