namespace Game;

/// <summary>Its object, which has no parent, lives through all scenes.</summary>
public sealed class DoNotDestroyOnLoad : Component
{
    protected override void OnStarted() => World.Current.Scenes.Persist(SceneObject);
}

/// <summary>A number for a clip to animate and for others to read.</summary>
public sealed class FloatWrapper : Component
{
    public float IAmAFloat;
}

/// <summary>What a button costs, in gold or in whatever else the player owns. Enter presses it only where the arrow keys have led to it.</summary>
public sealed class PriceTag : Component;

/// <summary>Marks the object that says which import of the texts this is.</summary>
public sealed class LocalizationCSVImportVersion : Component;
