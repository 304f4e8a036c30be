namespace Rpc.Transport.Client;

public enum WebSocketTransportState
{
    Connecting,
    Connected,
    Stopping,
    Stopped,
}
