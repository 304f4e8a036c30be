namespace Game;

/// <summary>Lets scenes speak on the event bus: when an object appears or goes, or when a control calls it.</summary>
public abstract class MessengerBroadcasterBase<T> : Component
{
    [NameOf(typeof(EventKey))]
    public string Message = "";
    public bool BroadcastOnEnable;
    public bool BroadcastOnDisable;
    public T MessageArgument;

    /// <summary>Sends the argument under this name, or under the component's own when it is empty.</summary>
    [Operation] public void Broadcast([NameOf(typeof(EventKey))] string paramMessage) =>
        Messenger.Broadcast(string.IsNullOrEmpty(paramMessage) ? Message : paramMessage, MessageArgument);

    protected override void OnEnabled()
    {
        if (BroadcastOnEnable)
            Messenger.Broadcast(Message, MessageArgument);
    }

    protected override void OnDisabled()
    {
        // Only when the object goes: the component's own switch is off by then if that is what was turned.
        if (BroadcastOnDisable && Enabled)
            Messenger.Broadcast(Message, MessageArgument);
    }
}

public sealed class MessengerStringBroadcaster : MessengerBroadcasterBase<string>;
