using System;
using Rpc;
using Rpc.Engine;
using Rpc.Transport;
using Rpc.Transport.Client;
using Vandrel.KZ.Core.Net;
using Vandrel.KZ.Json;
using Vandrel.KZ.Tools;
using Vandrel.KZ.UnifiedSdk;
using Dispatcher = Vandrel.KZ.UnifiedSdk.MainThreadDispatcher;

namespace Vandrel.KZ.TransportFactory;

/// <summary>Makes the lines to the backend. All of them share one way to send, to log and to come back to the main thread.</summary>
public sealed class TransportFactoryController : BaseSingleton<TransportFactoryController>
{
    private readonly IRequestProcessor requestProcessor = new EngineWebRequestProcessor(GlobalRoutineRunner.StartGlobalRoutine);

    /// <param name="timeout">In seconds.</param>
    public ClientTransport CreateClientTransport(Uri url, IAuthenticator authenticator, int timeout) => new(
        url,
        TransportLogger.Instance,
        IdlSerializer.Instance.Marshaller,
        Dispatcher.Instance,
        authenticator,
        requestProcessor,
        InternetConnectionChecker.Instance,
        timeout: timeout);

    /// <param name="timeout">How long an answer may take, in seconds.</param>
    /// <param name="connectionTimeout">The same for the connection.</param>
    public AuthorizedSocketConnection CreateAuthorizedSocketConnection(Uri url, IAuthenticator authenticator, int timeout, int connectionTimeout) => new(
        new WebSocketTransport(
            url, IdlSerializer.Instance.Marshaller, TransportLogger.Instance, new FrameTimer(), Dispatcher.Instance, timeout, connectionTimeout),
        authenticator);
}
