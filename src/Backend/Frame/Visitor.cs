using System;
using Net.Vandrel.Services.Markwell;
using Rpc.Marshaller;
using Rpc.Transport.Server;

namespace Backend;

/// <summary>A player on a connection that stays open. Whatever his calls say of player and app counts for nothing.</summary>
internal sealed class Visitor(PublicIdentityStruct token, ConnectionContext<Visitor> connection, IJsonMarshaller marshaller)
{
    /// <summary>The connection has ended. Comes in the turn of its service, once.</summary>
    public event Action? Left;

    public Guid Player => token.Identity.Value;

    public Guid App => token.RequestedBy!.App;

    /// <summary>Calls the player's side, which has the answer to its own call before that.</summary>
    public void Push<T>(string service, string method, T arguments) => _ = connection.Push(service, method, marshaller.Marshal(arguments));

    /// <summary>Once all that was pushed has left.</summary>
    public void Close(string why) => connection.Close(why);

    public void Leave() => Left?.Invoke();
}
