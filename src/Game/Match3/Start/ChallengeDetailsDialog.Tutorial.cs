namespace Game;

/// <summary>Teaches the booster that the level introduces, or else the mascot's storm when that is new.</summary>
public partial class ChallengeDetailsDialog
{
    private void TryShowTutorialOnDialog()
    {
        if (Level.CurrentProgressionType is not (ProgressionType.MainMap or ProgressionType.RoyalTournament))
            return;
        var desc = PreGameTutorial.OfCurrentLevel();
        if (desc is not { steps.Count: > 0 } && ISuperStorm.Current is { IsNeedToDisplaySuperStormAbilityTutorial: true } storm)
            Glimmerhold.Instance.StartRoutine(ExplainStorm(storm));
        else if (desc != null)
            Glimmerhold.Instance.StartRoutine(new PreGameTutorial(desc, ButtonPlay).Run());
    }

    private IEnumerator<Wait> ExplainStorm(ISuperStorm storm)
    {
        if (TM.Instance.GetPreGameAbilityTutorialDesc() is not { } desc)
            yield break;
        yield return Wait.For(new PreGameTutorial(desc, ButtonPlay).Run());
        storm.MarkSuperStormAbilityTutorialDisplayed();
    }
}
