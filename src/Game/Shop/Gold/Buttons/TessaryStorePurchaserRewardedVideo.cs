namespace Game;

/// <summary>Gives a good away, when whoever has shown a video for it says so.</summary>
public sealed class TessaryStorePurchaserRewardedVideo : Component
{
    public string goodId = "";
    public int goodCount;

    public void GetReward() => TessaryStoreAssistant.main.GrantReward(0, goodId, goodCount);
}
