using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>The booster that the level introduces is taught where it is offered.</summary>
public sealed partial class StartLevelDialog
{
    [Required]
    private SceneObject mascot;

    private void TryShowTutorialOnDialog()
    {
        if (boostArea != null && Level.ProgressionIsMainPath() && PreGameTutorial.OfCurrentLevel() is { } desc)
            Glimmerhold.Instance.StartRoutine(Teach(desc));
    }

    private IEnumerator<Wait> Teach(TM.Desc desc)
    {
        isTutorialPlaying = true;
        try
        {
            yield return Wait.For(new PreGameTutorial(desc, ButtonPlay, mascot).Run());
        }
        finally
        {
            isTutorialPlaying = false;
        }
    }
}
