using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game.Tests.Play.Storm;

/// <summary>The counter that shows how a level has charged the storm.</summary>
public class CounterTests : BeforeLevelTest
{
    [Fact]
    public void StormCounterCountsUpAfterEachWin()
    {
        Begin(9);
        RewardAssistant.Instance.GrantReward(new RewardData(RewardType.superstorm_unlock, 1), isSaveToProfile: false);
        SuperStormAssistant.Instance.UserData.SuperStormCharges = 2;
        Play();
        Assert.Equal(["2/5 +1", "3/5 +1"], SeenAfterTheWin());

        TheGame.PlayFromMap();
        StepUntil(() => Page == Details);
        Step(90);
        Play();
        Assert.Equal(["3/5 +1", "4/5 +1"], SeenAfterTheWin());
    }

    private List<string> SeenAfterTheWin()
    {
        Win();
        Step(60);
        Press("Next");
        var seen = new List<string>();
        TheGame.Await(() =>
        {
            var counter = Find.Object("StormCounter/Counter");
            if (counter != null && counter.GetComponent<CanvasGroup>()!.Alpha > 0.9f)
            {
                var text = $"{TextOf("StormCounter/Counter/Bar/Amount")} {TextOf("StormCounter/Counter/Increase")}";
                if (!seen.Contains(text))
                    seen.Add(text);
            }

            return seen.Count > 1 && TheGame.IsOnMap;
        });
        return seen;
    }
}
