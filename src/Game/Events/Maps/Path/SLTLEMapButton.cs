using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>Stands for an event with a skin wherever a designer puts it, and wears the icon that the skin brings.</summary>
public class SLTLEMapButton : GameEventButtonMapUI
{
    private SceneObject? mapButton;

    public SLTLEMapButton() => EventType = EventType.SkinnableLimitedTimeLevelEvent;

    /// <summary>Looks for the event once more.</summary>
    public void DoSetup()
    {
        if (mapButton == null && LimitedTimeEventAssistant.GetFirstActiveEvent(EventType) is SkinnableLimitedTimeLevelEvent { SkinnedData: SLTLEventData skin }
            && ContentAssistant.main!.LoadResource<SceneObject>(skin.MyBundledButtonTemplate) is SceneObject template)
        {
            mapButton = Instantiate(template, Transform);
        }
    }

    protected override void OnEnabled()
    {
        this.Hear(SessionAssistantEvents.OnGoToMainMap, DoSetup);
        DoSetup();
    }
}

/// <summary>The same for a climb.</summary>
public sealed class SCCmapButton : SLTLEMapButton
{
    public SCCmapButton() => EventType = EventType.SkinnableCloudyClimb;
}
