namespace Game;

/// <summary>Marks what flies over the screen on its own, for those who must wait until it has arrived.</summary>
public sealed class VisualCloneChip : Component
{
    private static int active;

    public static bool IsAnyActions() => active > 0;

    protected override void OnEnabled() => active++;

    protected override void OnDisabled() => active--;
}
