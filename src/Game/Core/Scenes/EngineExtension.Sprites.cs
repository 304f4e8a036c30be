namespace Game;

/// <summary>Keeps the picture of its object out of <see cref="EngineExtension.CloneVisual"/>: a shadow, a glow.</summary>
public sealed class SkipClone : Component;

/// <summary>All the pictures that a thing is made of, as one.</summary>
public static partial class EngineExtension
{
    /// <summary>Something that looks the same and does nothing, right where the original is.</summary>
    /// <param name="newSpriteLayer">The original moves there too, and by the same offset.</param>
    public static SceneObject CloneVisual(this SceneObject toClone, string? newSpriteLayer = null, int spriteSortingOffset = 0)
    {
        var clone = LookAlike(toClone.Name + "_visualClone", toClone.Transform);
        clone.Transform.SetParent(toClone.Transform.Parent);
        foreach (var sprite in toClone.GetComponentsInChildren<SpriteRenderer>(includeInactive: true))
        {
            if (!sprite.Enabled || !sprite.SceneObject.Active || sprite.GetComponent<SkipClone>() != null)
                continue;
            sprite.SortingLayer = newSpriteLayer.OrDefault(sprite.SortingLayer);
            sprite.SortingOrder += spriteSortingOffset;
            var part = LookAlike($"Sprite_{clone.Transform.ChildCount}", sprite.Transform);
            part.Transform.SetParent(clone.Transform);
            part.AddComponent<SpriteRenderer>().CopyFrom(sprite);
        }

        return clone;
    }

    /// <summary>Moves all to a sorting layer, the hindmost to this order, and keeps the steps between them.</summary>
    public static void AssignLayerOrder(this SceneObject toReOrder, string layer, int order)
    {
        var sprites = toReOrder.GetComponentsInChildren<SpriteRenderer>(includeInactive: true);
        var hindmost = sprites.Select(sprite => sprite.SortingOrder).DefaultIfEmpty().Min();
        foreach (var sprite in sprites)
        {
            sprite.SortingLayer = layer;
            sprite.SortingOrder += order - hindmost;
        }
    }

    /// <summary>The box around all that is active; just the object's place where nothing can be seen.</summary>
    public static Rect GetCombinedBounds(this Transform transform) =>
        transform.GetComponentsInChildren<Renderer>().Select(renderer => renderer.Bounds)
            .DefaultIfEmpty(new Rect(transform.Position.X, transform.Position.Y, 0, 0))
            .Aggregate((all, one) => all.Union(one));

    private static SceneObject LookAlike(string name, Transform original)
    {
        var copy = new SceneObject(name) { Layer = original.SceneObject.Layer };
        copy.Transform.Position = original.Position;
        copy.Transform.Rotation = original.Rotation;
        copy.Transform.LocalScale = original.WorldScale;
        return copy;
    }
}
