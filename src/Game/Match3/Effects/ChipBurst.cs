namespace Game;

/// <summary>The light and the splinters in which a piece goes. Its clips say when.</summary>
public class ChipBurst : Component
{
    private static readonly List<ChipFX> parts = [];

    /// <summary>Stays on the board when the piece is gone.</summary>
    [Required]
    public SceneObject effect;

    [Operation] public void Burst()
    {
        var burst = Slot.folder!.Transform.Retrieve(effect, Transform.Position)!;
        parts.Clear();
        burst.GetComponentsInChildren(parts);
        var chip = GetComponentInParent<Chip>();
        foreach (var part in parts)
            part.Show(chip == null ? Chip.uncoloredId : chip.id);
    }
}
