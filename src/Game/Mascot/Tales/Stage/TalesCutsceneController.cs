namespace Game;

/// <summary>Plays a scene of a tale.</summary>
public sealed class TalesCutsceneController : CutsceneController
{
    /// <summary>None takes the first camera below.</summary>
    public Camera? StoryCamera;

    /// <summary>On to the next beat.</summary>
    public void OnTriggerAdvanceSequence()
    {
        TalesManager.Events.OnHideTasksUI.Broadcast();
        TriggerAdvanceSequence();
    }

    protected override void AwakeOverride()
    {
        if (StoryCamera == null)
            StoryCamera = GetComponentInChildren<Camera>(includeInactive: true);
    }
}
