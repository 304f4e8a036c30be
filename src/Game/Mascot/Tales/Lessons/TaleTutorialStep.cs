namespace Game;

/// <summary>For a step that goes with whatever it was shown on.</summary>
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
