namespace Game;

/// <summary>Says on the event bus that its object has come, or gone. An empty name says nothing.</summary>
public sealed class MessageOnEnableDisable : Component
{
    public string MessageOnEnable = "";
    public string MessageOnDisable = "";

    protected override void OnEnabled() => Say(MessageOnEnable);

    protected override void OnDisabled() => Say(MessageOnDisable);

    private static void Say(string message)
    {
        if (message.Length > 0)
            Messenger.Broadcast(message);
    }
}
