using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Teaches the booster that the level introduces, or else the mascot's storm when that is new.</summary>
public partial class ChallengeDetailsDialog
{
    private IEnumerator<Wait> TryShowTutorialOnDialog()
    {
        if (Level.CurrentProgressionType is not (ProgressionType.MainMap or ProgressionType.RoyalTournament))
            yield break;
        var desc = PreGameTutorial.OfCurrentLevel();
        if (desc is not { steps.Count: > 0 } && ISuperStorm.Current is { IsNeedToDisplaySuperStormAbilityTutorial: true } storm)
        {
            desc = TM.Instance.GetPreGameAbilityTutorialDesc();
            storm.MarkSuperStormAbilityTutorialDisplayed();
        }

        if (desc != null)
            yield return Wait.For(new PreGameTutorial(desc, ButtonPlay).Run());
    }
}
