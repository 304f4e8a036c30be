using System.Linq;
using Engine;

namespace Game.Tests.Play;

/// <summary>The whole game, as the program runs it, without a window.</summary>
public class PlayTests() : GameTest(withGameContent: true)
{
    [Fact]
    public void EveryLevelIsPlayedToItsEndAndLeavesNothingHeld()
    {
        using var player = new AutoPlayer(World);
        foreach (var level in Enumerable.Range(1, RegionManager.Instance.TotalLevelsCount()))
        {
            var attempt = player.Play(level, seed: level);
            Assert.True(attempt.MovesTaken > 3, attempt.ToString());
            Assert.Equal(
                (0, 0, 0, true),
                (SessionAssistant.busyCount, UIAssistant.animationCount, ControlAssistant.main._uiBlockingRequests,
                    !SessionAssistant.main.isChipDestroyPaused()));
        }
    }
}
