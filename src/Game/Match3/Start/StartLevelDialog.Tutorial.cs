namespace Game;

/// <summary>
/// For a variant of the dialog that offers boosters itself. The game's own dialog leaves the boosters to <see cref="ChallengeDetailsDialog"/>.
/// </summary>
public sealed partial class StartLevelDialog
{
    [Required]
    private SceneObject mascot;

    public IEnumerator<Wait> TryShowBoostRewardTutorial() => BoostRewardDialogs.TryShowBoostRewardTutorial(rewardDialogueBoosts);

    public IEnumerator<Wait> TryShowTutorialOnDialog()
    {
        if (!Level.ProgressionIsMainPath() || PreGameTutorial.OfCurrentLevel() is not { } desc)
            yield break;
        yield return Wait.For(new PreGameTutorial(desc, ButtonPlay, mascot).Run());
    }
}
