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

    public Dictionary<string, Sprite> Map => map ??= Index(RewardIconsList);

    public Dictionary<string, SceneObject> MapPrefab
    {
        get
        {
            if (mapPrefab != null)
                return mapPrefab;
            mapPrefab = [];
            foreach (var (key, prefab) in RewardPrefabsList)
                mapPrefab[key] = prefab;
            return mapPrefab;
        }
    }

    public Dictionary<string, Sprite> OfferCostTypeMap => offerCostTypeMap ??= Index(OfferCostTypeList);

    private static Dictionary<string, Sprite> Index(KeySprite[] list)
    {
        Dictionary<string, Sprite> icons = [];
        foreach (var (key, sprite) in list)
            icons[key] = sprite;
        return icons;
    }

    public readonly record struct KeySprite(string key, Sprite sprite);

    public readonly record struct KeyPrefab(string key, SceneObject prefab);
}
