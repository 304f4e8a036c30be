namespace Game;

/// <summary>Switches objects on and off when an event is heard. One that is in both lists ends up off.</summary>
public sealed class MessengerListener : Component
{
    /// <summary>Empty for one that is only called.</summary>
    public string MessageEvent = "";

    public List<SceneObject> ActivateGameObjects = [];
    public List<SceneObject> DeactivateGameObjects = [];

    public void OnMessageEvent()
    {
        DoActivateGameObjects();
        DoDeactivateGameObjects();
    }

    public void DoActivateGameObjects() => Switch(ActivateGameObjects, true);

    public void DoDeactivateGameObjects() => Switch(DeactivateGameObjects, false);

    protected override void OnEnabled() => this.Hear(MessageEvent, OnMessageEvent);

    private static void Switch(List<SceneObject> things, bool isOn)
    {
        foreach (var thing in things)
            thing.SetActive(isOn);
    }
}
