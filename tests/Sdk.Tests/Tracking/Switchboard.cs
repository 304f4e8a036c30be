using System;
using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json.Linq;
using Rpc.Marshaller;
using Rpc.Transport.Client;
using Vandrel.KZ.Json;

namespace Sdk.Tests.Tracking;

/// <summary>A transport without a server: the test answers each call itself, with the JSON that a server would send.</summary>
public sealed class Switchboard : IClientTransport<IClientTransportContext>
{
    private static readonly JsonNetMarshaller Marshaller = new();

    private readonly List<Call> open = [];

    /// <summary>The one call that waits for its answer, if there is one.</summary>
    public Call? Open => open.SingleOrDefault();

    public void Send<I, O>(string service, string method, I? payload, ClientTransportCallback<O> callback, IClientTransportContext? ctx = null) =>
        open.Add(new Call(
            method, payload == null ? "{}" : Marshaller.Marshal(payload), answer => callback.Success(Marshaller.Unmarshal<O>(answer)), callback.Failure));

    /// <returns>The body of the call.</returns>
    public JToken Grant(string method, string success = "{}") => Take(method, call => call.Answer($$"""{"Success":{{success}}}"""));

    public JToken Refuse(string method, string code = "AccessDenied") =>
        Take(method, call => call.Answer($$$"""{"Failure":{"reserved":{},"code":"{{{code}}}","message":""}}"""));

    public JToken Cut(string method) => Take(method, call => call.Fail(new TimeoutException()));

    public void SetHeaders(Dictionary<string, string> headers) => throw new NotSupportedException();

    public Dictionary<string, string> GetHeaders() => throw new NotSupportedException();

    private JToken Take(string method, Action<Call> end)
    {
        var call = Assert.Single(open, call => call.Method == method);
        open.Remove(call);
        end(call);
        return PersistenceJsonSerializer.Instance.Deserialize(call.Body)!;
    }

    public sealed record Call(string Method, string Body, Action<string> Answer, Action<Exception> Fail);
}
