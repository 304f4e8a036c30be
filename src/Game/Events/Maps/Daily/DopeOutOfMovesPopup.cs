namespace Game;

/// <summary>The daily event's own words when its level has no moves left, or is to be given up.</summary>
public sealed class DopeOutOfMovesPopup : SkinnableDialogParams
{
    [Required]
    private MovesOffer MyScript;

    /// <summary>The row of wins that would be lost. Bundles of older games have none.</summary>
    [Required]
    private SceneObject? Lanterns;

    /// <param name="input">Whether to ask only. What else comes with the question gives the level up, and so does the offer itself.</param>
    public override void ShowScreen(object?[] input)
    {
        MyScript._openToAYS = input is [true, ..];
        Lanterns.SetActive(DailyLevelOffPathEvent.Active?.GetCurrentRewardStreakClamped() > 0);
        ScreenOnClosed = input is [false, Action hidesTopBar, ..] ? hidesTopBar : null;
    }
}
