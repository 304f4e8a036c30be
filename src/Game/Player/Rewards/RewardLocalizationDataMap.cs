namespace Game;

/// <summary>What rewards are called.</summary>
public sealed class RewardLocalizationDataMap : DataAsset
{
    public List<RewardToLocKeyMap> RewardToLocKeyMaps = [];
}

public sealed class RewardToLocKeyMap
{
    public RewardType RewardType;

    public SingleOrPluralWord SingleOrPlural;

    [TextKey]
    public string LocKey = "";
}

public enum SingleOrPluralWord
{
    Single,
    Plural,
}
