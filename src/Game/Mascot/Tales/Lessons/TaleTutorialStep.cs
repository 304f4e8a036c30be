namespace Game;

/// <summary>Removes a step of a lesson together with the screen on which the step is shown.</summary>
public sealed class TaleTutorialStep : Component
{
    [Content]
    private bool IsDestroyWhenDisabled;

    protected override void OnDisabled()
    {
        if (IsDestroyWhenDisabled)
            Destroy(SceneObject);
    }
}
