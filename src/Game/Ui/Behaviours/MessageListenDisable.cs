namespace Game;

/// <summary>Goes when an event is heard.</summary>
public sealed class MessageListenDisable : Component
{
    [Identity(typeof(EventKey))]
    public string ListenMessage = "";

    /// <summary>For good.</summary>
    public bool DestroyMeInstead;

    public void DoDisable()
    {
        if (DestroyMeInstead)
            Destroy(SceneObject);
        else
            SceneObject.Active = false;
    }

    protected override void OnEnabled() => this.Hear(ListenMessage, DoDisable);
}
