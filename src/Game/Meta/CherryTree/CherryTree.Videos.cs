/*
 * Builds the default reward, one cherry, anew on each read; the two methods have empty bodies.
 */
namespace Game;

/// <content>Where videos will follow a harvest.</content>
public sealed partial class CherryTree
{
    private static RewardData CherryTreeDefaultReward => new(RewardType.cherry, 1);

    public void OnHarvestedShowAdvDialog(RewardData rewardPriorToAdvDialog)
    {
    }

    private static void ResetVideos()
    {
    }
}
