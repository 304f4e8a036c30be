namespace Game;

/// <summary>Grants a good for a video. The code that has shown the video calls <see cref="GetReward"/>.</summary>
public sealed class TessaryStorePurchaserRewardedVideo : Component
{
    public string goodId = "";
    public int goodCount;

    public void GetReward() => TessaryStoreAssistant.main.GrantReward(0, goodId, goodCount);
}
