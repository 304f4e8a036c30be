namespace Game;

/// <summary>Moves the spotlight below it to the object of a name.</summary>
public sealed class SpotlightGallery : Component
{
    [Operation] public void Light(string name)
    {
        GetComponentInChildren<BackgroundDarkener>()!.AutoTargetGameObjectName = "";
        if (TM.TargetTutorialPosition(SceneObject, name))
            TM.UpdateDynamicDarkener(SceneObject);
    }
}
