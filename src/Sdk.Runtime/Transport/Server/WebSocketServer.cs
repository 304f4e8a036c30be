using System;
using System.Net;
using System.Net.WebSockets;
using System.Threading;
using Rpc.Marshaller;

namespace Rpc.Transport.Server;

/// <summary>Serves calls over connections that stay open.</summary>
/// <param name="endpoint">Begins with "ws://" or "wss://".</param>
/// <param name="handlers">Without them anybody may call.</param>
public class WebSocketServerGeneric<C>(
    string endpoint, IJsonMarshaller marshaller, ILogger logger, IWebSocketServerHandlers<C>? handlers = null) : IDisposable
{
    // The listener knows sockets as a kind of web request.
    private readonly string prefix = endpoint.StartsWith("ws://", StringComparison.Ordinal) || endpoint.StartsWith("wss://", StringComparison.Ordinal)
        ? "http" + endpoint["ws".Length..]
        : throw new ArgumentException("A socket is served at ws:// or wss://.", nameof(endpoint));

    private readonly Dispatcher<ConnectionContext<C>, string> dispatcher = new();
    private RequestListener? listener;
    private int connections;

    public bool IsRunning => listener != null;

    public void AddServiceDispatcher(IServiceDispatcher<ConnectionContext<C>, string> service)
    {
        if (IsRunning)
            throw new InvalidOperationException("Dispatchers should be all added before starting the server.");
        dispatcher.Register(service);
    }

    public void Start()
    {
        if (IsRunning)
            return;
        logger.Logf(LogLevel.Debug, "Starting WebSocketServer...");
        listener = new RequestListener(prefix, Accept);
    }

    public void Stop()
    {
        listener?.Dispose();
        listener = null;
        logger.Logf(LogLevel.Debug, "Stopped WebSocketServer");
    }

    public void Dispose()
    {
        Stop();
        GC.SuppressFinalize(this);
    }

    private void Accept(HttpListenerContext request)
    {
        try
        {
            var connection = new WebSocketServerHandler<C>(dispatcher, marshaller, logger, handlers);
            if (request.Request.IsWebSocketRequest && handlers?.OnConnect(connection.Context, request.Request) != false)
            {
                Serve(connection, request.AcceptWebSocketAsync(null).GetAwaiter().GetResult().WebSocket);
                return;
            }

            request.Response.StatusCode = 403;
            request.Response.Close();
        }
        catch (Exception exception) when (exception is HttpListenerException or WebSocketException or ObjectDisposedException)
        {
            logger.Logf(LogLevel.Error, "WebSocketServer: Error: {0}. {1}", exception.Message, exception.StackTrace ?? "");
        }
    }

    private void Serve(WebSocketServerHandler<C> connection, WebSocket socket)
    {
        logger.Logf(LogLevel.Trace, "WebSocketServer: Connection opened (Total: {0})", Interlocked.Increment(ref connections).ToString());
        try
        {
            connection.Run(socket).GetAwaiter().GetResult();
        }
        finally
        {
            logger.Logf(LogLevel.Trace, "WebSocketServer: Connection closed (Total: {0})", Interlocked.Decrement(ref connections).ToString());
        }
    }
}

/// <inheritdoc/>
public sealed class WebSocketServer(string endpoint, IJsonMarshaller marshaller, ILogger logger, IWebSocketServerHandlers<object>? handlers = null)
    : WebSocketServerGeneric<object>(endpoint, marshaller, logger, handlers);
