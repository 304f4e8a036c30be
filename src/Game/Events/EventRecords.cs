namespace Game;

// What live events keep in the profile, each under its event's id.

public class LevelUpChallengeProgress
{
    /// <summary>The number of chests within the map's levels; -1 until it has been calculated.</summary>
    public int ChestsSeen = -1;
}

public class SunshineStreakEventData
{
    public int CurrentStreak;
    public bool IsPlayingMaxCompletedLevel;
}

public class TreasureHuntEventData
{
    public bool[] UncoveredTiles = new bool[20];
    public TreasureHuntEvent.TreasureHuntRewardItem? GrandReward;
    public List<TreasureHuntEvent.TreasureHuntRewardItem>? EventRewardsList;
    public int DigsChancesAmmount;
    public int DigsMadeAmount;
    public bool IsDigActive;
}

public partial class TreasureHuntEvent
{
    public class TreasureHuntRewardItem
    {
        public int Id;
        public int GroupId;
        public bool IsGranted;
        public List<RewardData> Rewards = [];
    }
}

public partial class TravelingTraderEvent
{
    public class ProgressData
    {
        public int CollectedBadges;
        public int CurrentChestId;
    }
}
