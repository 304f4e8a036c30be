namespace Game;

/// <summary>Parts that a designer may have left out, and things that may be gone by now.</summary>
public static partial class EngineExtension
{
    public static void SetActive(this SceneObject? part, bool isActive)
    {
        if (part != null)
            part.Active = isActive;
    }

    public static void SetActive(this Component? part, bool isActive)
    {
        if (part != null)
            part.SceneObject.Active = isActive;
    }

    public static void SetActive(this List<SceneObject> parts, bool isActive) => parts.ForEach(part => part.SetActive(isActive));
}
