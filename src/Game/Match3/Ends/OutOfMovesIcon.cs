namespace Game;

/// <summary>Shows which booster comes with an offer of moves.</summary>
public sealed class OutOfMovesIcon : Component
{
    [Required]
    public SceneObject PlusIcon;

    public List<TypeIcon> Icons = [];

    public void ShowIcon(RewardType type, bool showPlusIcon)
    {
        Icons.ForEach(entry => entry.icon.Active = entry.type == type);
        PlusIcon.Active = showPlusIcon;
    }

    public readonly record struct TypeIcon(RewardType type, SceneObject icon);
}
