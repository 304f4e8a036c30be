using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>The booster that the level introduces is taught where it is offered.</summary>
public sealed partial class StartLevelDialog
{
    private IEnumerator<Wait> TryShowTutorialOnDialog()
    {
        if (boostArea == null || !Level.ProgressionIsMainPath() || PreGameTutorial.OfCurrentLevel() is not { } desc)
            yield break;
        isTutorialPlaying = true;
        try
        {
            yield return Wait.For(new PreGameTutorial(desc, ButtonPlay).Run());
        }
        finally
        {
            isTutorialPlaying = false;
        }
    }
}
