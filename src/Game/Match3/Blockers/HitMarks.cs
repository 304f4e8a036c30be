namespace Game;

/// <summary>A row of lights on a blocker, one for each hit that it still takes.</summary>
public class HitMarks : Component
{
    /// <summary>For one hit, for two, and so on.</summary>
    [Content]
    private List<Sprite> rows = [];

    public void Show(int hits) => GetComponent<SpriteRenderer>()!.Sprite = hits > 0 ? rows[hits - 1] : null;
}
