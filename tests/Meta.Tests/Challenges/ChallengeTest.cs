using System.Collections.Generic;
using System.Linq;
using ChallengeSystem;
using Engine;

namespace Game.Tests.Meta;

/// <summary>The shipped challenges, without a map, for a player at level 17 who has had the lesson.</summary>
public abstract class ChallengeTest : PlayerTest
{
    protected static ChallengeAssistant Assistant => ChallengeAssistant.Instance;

    protected static Challenge Timed => Assistant.GetActiveChallenges().Single(static challenge => challenge is TimedChallenge);

    protected static List<ChallengeUserDataController.CachedChallengeData> RecordsOf<T>() => Player.cachedChallengeData[typeof(T).Name];

    protected static void ComeToMap() => SessionAssistantEvents.OnGoToMainMap.Broadcast();

    protected static void Win(int levels = 1) => TheGame.ReportWins(levels);

    protected void StartChallenges()
    {
        Start(static () =>
        {
            EngineObject.Instantiate(Assets.Load<SceneObject>("Core/Map")!);
            EngineObject.Instantiate(Assets.Load<SceneObject>("Core/Challenges")!);
        });
        Api.CurrentLevel = 17;
        Player.isImprovedChallengeTutorialSeen = true;
        Step(3);
    }
}
