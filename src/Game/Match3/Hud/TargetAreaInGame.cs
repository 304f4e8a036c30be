using System.Collections.Generic;
using System.Numerics;
using Engine;

namespace Game;

/// <summary>The bar that shows during play what the level asks for. What is collected flies there.</summary>
public partial class TargetAreaInGame : Component
{
    private List<CollectionTargetData> targets = [];

    /// <summary>The pictures of the targets, in their order.</summary>
    public List<Image> targetImages = [];

    /// <summary>None while no level is on the screen.</summary>
    public static TargetAreaInGame? main { get; private set; }

    /// <summary>In the world, which the screens share with the board.</summary>
    public Vector3 GetCollectionTargetPosition(CollectionType type)
    {
        var index = targets.FindIndex(target => target.type == type);
        return index < 0 ? Vector3.Zero : targetImages[index].Transform.Position;
    }

    protected override void OnEnabled()
    {
        main = this;
        targets = LevelProfile.Main!.GetCollectionTargets();
    }

    protected override void OnDisabled() => main = null;
}
