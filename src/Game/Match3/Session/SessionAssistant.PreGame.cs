using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>What happens before the first move: the board settles, and everything that the player brought along acts.</summary>
public partial class SessionAssistant
{
    private IEnumerator<Wait> PreGameState()
    {
        ShowingWinSequence = false;
        ControlAssistant.main.EnableAllInput(false);
        AudioAssistant.Instance.PlayMusic("Field");
        AudioAssistant.FadeMusicInOut(1, 1);
        ApiManager.ConsumeLife();
        isPlaying = true;
        yield return Wait.For(TurnState(checkMatches: false, blockInput: false));
        yield return Wait.Seconds(0.1);
        yield return Wait.For(PostTurnState());
        ControlAssistant.main.EnableAllInput(true);
    }
}
