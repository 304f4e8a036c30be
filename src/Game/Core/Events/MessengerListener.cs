namespace Game;

/// <summary>Switches objects on and off when an event is heard. One that is in both lists ends up off.</summary>
public sealed class MessengerListener : Component
{
    /// <summary>Empty for one that is only called.</summary>
    [Identity(typeof(EventKey))]
    public string MessageEvent = "";

    public List<SceneObject> ActivateGameObjects = [];
    public List<SceneObject> DeactivateGameObjects = [];

    public void OnMessageEvent()
    {
        DoActivateGameObjects();
        DoDeactivateGameObjects();
    }

    public void DoActivateGameObjects() => ActivateGameObjects.SetActive(true);

    public void DoDeactivateGameObjects() => DeactivateGameObjects.SetActive(false);

    protected override void OnEnabled() => this.Hear(MessageEvent, OnMessageEvent);
}
