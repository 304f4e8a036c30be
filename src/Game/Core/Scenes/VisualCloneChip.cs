namespace Game;

/// <summary>Marks an object that flies over the screen, so that other code can wait until all of them have arrived.</summary>
public sealed class VisualCloneChip : Component
{
    private static int active;

    public static bool IsAnyActions() => active > 0;

    protected override void OnEnabled() => active++;

    protected override void OnDisabled() => active--;
}
