using Game.Tests.Journeys;
using EventBase = Game.LimitedTimeEventAssistant.EventBase;

namespace Game.Tests.Play;

/// <summary>Random input on the map, in the shop and in live events logs no error and leaves no input locked.</summary>
public class MapMonkeyTests : LiveEventTest
{
    [Theory]
    [InlineData(1, "StarChallengeIcon(Clone)")]
    [InlineData(2, "BraceletIcon(Clone)")]
    [InlineData(3, "LevelUpIcon(Clone)")]
    [InlineData(4, "HuntIcon(Clone)")]
    [InlineData(5, "ShopButton")]
    [InlineData(6, "TraderIcon(Clone)")]
    [InlineData(11, "BadgeTournamentIcon(Clone)")]
    [InlineData(12, "TournamentIcon")]
    [InlineData(13, "StarTournamentIcon(Clone)")]
    [InlineData(14, "MagicMatchIcon(Clone)")]
    [InlineData(20, "Play", "LevelButton(Clone)", "Okay", "CanalIcon")]
    [InlineData(21, "Play", "LevelButton(Clone)", "Okay", "StairsIcon")]
    [InlineData(22, "Play", "Begin", "Okay", "MarketIcon")]
    [InlineData(23, "Play", "StarButton(Clone)", "Okay", "RegentsMazeIcon")]
    [InlineData(24, "Play", "MoonButton(Clone)", "Okay", "CloudyClimbIcon")]
    public void RandomInputBreaksNoLiveEvent(int series, params string[] waysOn)
    {
        const int actions = 150;
        Meet<EventBase>(series);
        Monkey? monkey = null;
        using var witness = new Witness(() => $"{monkey}", isOnline: true);
        monkey = new Monkey(series, Watch, waysOn);
        for (var action = 0; action < actions; action++)
            monkey.Act();
        TheGame.Await(static () => TheGame.IsAtRest);

        void Watch(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                Step();
                witness.Check(null);
            }
        }
    }
}
