namespace Game;

/// <summary>Moves the spotlight among its children to the object whose name it is given.</summary>
public sealed class SpotlightGallery : Component
{
    [Operation]
    public void Light(string name)
    {
        GetComponentInChildren<BackgroundDarkener>()!.AutoTargetGameObjectName = "";
        if (TM.TargetTutorialPosition(SceneObject, name))
            TM.UpdateDynamicDarkener(SceneObject);
    }
}
