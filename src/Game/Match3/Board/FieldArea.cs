namespace Game;

/// <summary>The part of the screen that is left to the board, which takes its place in the middle of it.</summary>
public class FieldArea : Component
{
    /// <summary>None while no level is on the screen.</summary>
    public static FieldArea? main { get; private set; }

    protected override void OnEnabled() => main = this;

    protected override void OnDisabled() => main = null;
}
