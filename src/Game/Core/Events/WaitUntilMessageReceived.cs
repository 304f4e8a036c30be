namespace Game;

/// <summary>Lets a routine wait for the next broadcast of an event without arguments.</summary>
public sealed class WaitUntilMessageReceived
{
    private readonly string _messageToListenFor;
    private bool _hasReceivedMessage;

    public WaitUntilMessageReceived(string messageToListenFor)
    {
        _messageToListenFor = messageToListenFor;
        Messenger.AddListener(messageToListenFor, OnMessage);
    }

    public static implicit operator Wait(WaitUntilMessageReceived message) => Wait.Until(() => message._hasReceivedMessage);

    private void OnMessage()
    {
        Messenger.RemoveListener(_messageToListenFor, OnMessage);
        _hasReceivedMessage = true;
    }
}
