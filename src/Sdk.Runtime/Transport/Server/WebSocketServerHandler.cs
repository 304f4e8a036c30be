using System;
using System.Collections.Concurrent;
using System.IO;
using System.Net.WebSockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Rpc.Marshaller;

namespace Rpc.Transport.Server;

/// <summary>One connection. Its frames are served in the order in which they come.</summary>
internal sealed class WebSocketServerHandler<C>
{
    private const int LongestFrame = 16 * 1024 * 1024;

    private readonly Dispatcher<ConnectionContext<C>, string> dispatcher;
    private readonly IJsonMarshaller marshaller;
    private readonly ILogger logger;
    private readonly IWebSocketServerHandlers<C>? handlers;
    private readonly ConcurrentDictionary<string, TaskCompletionSource<string>> pushes = new();
    private readonly SemaphoreSlim sending = new(1);
    private WebSocket? socket;
    private bool isAuthorized;

    public WebSocketServerHandler(
        Dispatcher<ConnectionContext<C>, string> dispatcher, IJsonMarshaller marshaller, ILogger logger, IWebSocketServerHandlers<C>? handlers)
    {
        (this.dispatcher, this.marshaller, this.logger, this.handlers) = (dispatcher, marshaller, logger, handlers);
        isAuthorized = handlers == null;
        Context = new ConnectionContext<C>(Push);
    }

    public ConnectionContext<C> Context { get; }

    public async Task Run(WebSocket accepted)
    {
        using (socket = accepted)
        {
            try
            {
                while (await Receive().ConfigureAwait(false) is { } text)
                {
                    if (!await Serve(text).ConfigureAwait(false))
                        await socket.CloseOutputAsync(WebSocketCloseStatus.PolicyViolation, "Not authorized.", default).ConfigureAwait(false);
                }

                if (socket.State == WebSocketState.CloseReceived)
                    await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", default).ConfigureAwait(false);
            }
            finally
            {
                foreach (var push in pushes.Values)
                    push.TrySetException(new ConnectionClosedException());
                handlers?.OnDisconnect(Context);
            }
        }
    }

    private async Task<string?> Receive()
    {
        var buffer = new byte[16 * 1024];
        using var text = new MemoryStream();
        while (true)
        {
            var part = await socket!.ReceiveAsync(buffer, default).ConfigureAwait(false);
            if (part.MessageType == WebSocketMessageType.Close)
                return null;
            text.Write(buffer, 0, part.Count);
            if (text.Length > LongestFrame)
                throw new WebSocketException("The other side sent a frame that is too long.");
            if (!part.EndOfMessage)
                continue;
            if (part.MessageType == WebSocketMessageType.Text)
                return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
            logger.Logf(LogLevel.Error, "WebSocketServer: Binary format messages are not supported.");
            text.SetLength(0);
        }
    }

    /// <returns>False to end the connection.</returns>
    private async Task<bool> Serve(string text)
    {
        if (logger.IsEnabled(LogLevel.Trace))
            logger.Logf(LogLevel.Trace, "WebSocketServer: Incoming message: {0}", Secrets.Mask(text));
        WebSocketPackageMessageJson request;
        try
        {
            switch (marshaller.Unmarshal<WebSocketMessageBase>(text).Kind)
            {
                case WebSocketMessageKind.RPC_REQUEST:
                    request = marshaller.Unmarshal<WebSocketPackageMessageJson>(text);
                    break;
                case WebSocketMessageKind.BUZZER_RESPONSE or WebSocketMessageKind.BUZZER_FAILURE:
                    Confirm(marshaller.Unmarshal<WebSocketResponseMessageJson>(text));
                    return true;
                default:
                    throw new NotSupportedException("Unsupported request.");
            }
        }
        catch (Exception exception)
        {
            logger.Logf(LogLevel.Error, "Failure during processing of base message. {0}", exception.Message);
            await Send(new WebSocketFailureMessage { Cause = exception.Message, Data = text }).ConfigureAwait(false);
            return true;
        }

        if (request.Headers?.TryGetValue(Headers.Authorization, out var authorization) == true)
        {
            Context.System.UpdateAuth(authorization);
            isAuthorized = handlers?.OnAuthorize(Context) ?? true;
            if (!isAuthorized)
                return false;
        }

        await Send(Answer(request)).ConfigureAwait(false);
        return true;
    }

    private WebSocketResponseMessageJson Answer(WebSocketPackageMessageJson request)
    {
        var response = new WebSocketResponseMessageJson(WebSocketMessageKind.RPC_RESPONSE) { Ref = request.Id };
        try
        {
            // Without a service these were only new headers.
            if (request.Service != null && !isAuthorized)
                throw new UnauthorizedException("Not authorized.", 401);
            if (request.Service != null)
                response.Data = dispatcher.Dispatch(Context, request.Service, request.Method ?? "", request.Data ?? "");
        }
        catch (Exception exception)
        {
            (response.Kind, response.Data) = (WebSocketMessageKind.RPC_FAILURE, exception.Message);
        }

        return response;
    }

    private async Task<string> Push(string service, string method, string data)
    {
        var id = Guid.NewGuid().ToString();
        var confirmation = pushes[id] = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        await Send(new WebSocketPackageMessageJson(WebSocketMessageKind.BUZZER_REQUEST) { Id = id, Service = service, Method = method, Data = data })
            .ConfigureAwait(false);
        return await confirmation.Task.ConfigureAwait(false);
    }

    private void Confirm(WebSocketResponseMessageJson confirmation)
    {
        if (!pushes.TryRemove(confirmation.Ref ?? "", out var push))
            return;
        if (confirmation.IsFailure)
            push.SetException(new TransportException(confirmation.Data ?? ""));
        else
            push.SetResult(confirmation.Data ?? "");
    }

    /// <summary>A socket takes one frame at a time.</summary>
    private async Task Send<T>(T message)
    {
        var text = Encoding.UTF8.GetBytes(marshaller.Marshal(message));
        await sending.WaitAsync().ConfigureAwait(false);
        try
        {
            await socket!.SendAsync(text, WebSocketMessageType.Text, true, default).ConfigureAwait(false);
        }
        finally
        {
            sending.Release();
        }
    }
}
