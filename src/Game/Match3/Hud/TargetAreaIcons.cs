namespace Game;

/// <summary>How the things look that levels ask for. Live events may give them a look of their own.</summary>
[Prefab("match3/hud/TargetAreaIcons")]
public class TargetAreaIcons : MonoSingleton<TargetAreaIcons>
{
    [Content]
    private List<TargetAreaIconData> icons = [];

    /// <summary>None for what has no picture.</summary>
    public Sprite? GetIcon(CollectionType type) => icons.Find(icon => icon.type == type).sprite;

    public void SetIcon(CollectionType type, Sprite sprite)
    {
        var index = icons.FindIndex(icon => icon.type == type);
        if (index < 0)
            icons.Add(new TargetAreaIconData(type, sprite));
        else
            icons[index] = new TargetAreaIconData(type, sprite);
    }

    public readonly record struct TargetAreaIconData(CollectionType type, Sprite? sprite);
}
