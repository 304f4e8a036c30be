namespace Game;

/// <summary>The stars that the player has on the current level, and the moves that it gives.</summary>
public sealed class LevelSummary : Component
{
    [Required]
    private Text movesText;

    /// <summary>From left to right.</summary>
    [Required]
    private List<SceneObject> stars = [];

    protected override void OnEnabled()
    {
        var level = LevelProfile.Main!;
        movesText.Value = Texts.Count("start.moves", level.limit, "{[MOVES]}");
        for (var i = 0; i < stars.Count; i++)
            stars[i].Active = i < Level.GetStoredStars(level.level);
    }
}
