using Engine;

namespace Game;

/// <summary>Puts the running sales onto screens that have room for them. A service of this type comes with the sales.</summary>
public interface ISaleFooters
{
    /// <summary>Gives how many there are.</summary>
    int InjectInto(Transform parent);
}
