namespace Game;

/// <summary>The measures of the board, which the scene may change.</summary>
public class ProjectParameters : Component
{
    /// <summary>How many colours pieces can have; sizes every table by colour.</summary>
    public const int ColorCount = 7;

    public static ProjectParameters main { get; private set; } = null!;

    /// <summary>Seconds in which two pieces change places.</summary>
    public float swap_duration = 0.2f;

    /// <summary>How fast pieces fall, in world units a second.</summary>
    public float chip_max_velocity = 17;

    /// <summary>The size of a cell in world units.</summary>
    public float slot_offset = 0.7f;

    protected override void OnCreated() => main = this;
}
