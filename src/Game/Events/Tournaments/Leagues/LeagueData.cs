namespace Game;

/// <summary>The leagues, as they look.</summary>
public sealed class LeagueData : DataAsset
{
    public List<LeagueInfo> LeagueInfoCollection = [];

    public sealed class LeagueInfo
    {
        /// <summary>The higher, the better. Tournaments name their tiers so.</summary>
        public int Id;

        public Sprite? Icon;

        [TextKey]
        public string NameLocalizationKey = "";
    }
}
