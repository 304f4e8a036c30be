namespace Game;

/// <summary>
/// Marks a star's score on an even track that ends at the third star. The <see cref="ScoreBar"/> is no such track: it has
/// places of its own.
/// </summary>
public sealed class ScoreBarNotch : Component
{
    public StarType star;

    protected override void OnEnabled()
    {
        if (LevelProfile.Main is not { thirdStarScore: > 0 } level || Transform.Parent is not RectTransform track)
            return;
        var threshold = star switch
        {
            StarType.First => level.firstStarScore,
            StarType.Second => level.secondStarScore,
            _ => level.thirdStarScore,
        };
        var end = (float)threshold / level.thirdStarScore * track.Rect.Width;
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { X = end - RectTransform.Rect.Width };
    }
}
