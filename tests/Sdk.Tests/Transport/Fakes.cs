using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using Engine.Tests;
using Rpc;
using Rpc.Transport.Authorization;

namespace Sdk.Tests.Transport;

/// <summary>A server that answers each path as the test says, and keeps the requests.</summary>
internal sealed class PlainServer : IDisposable
{
    private readonly HttpListener listener = new();
    private readonly Func<string, (int Status, string Text)> answer;

    public PlainServer(Func<string, (int Status, string Text)> answer)
    {
        this.answer = answer;
        Address = new Uri($"http://127.0.0.1:{TestPort.Next()}/");
        listener.Prefixes.Add(Address.AbsoluteUri);
        listener.Start();
        _ = Serve();
    }

    public Uri Address { get; }

    public ConcurrentQueue<Request> Requests { get; } = new();

    public void Dispose() => listener.Close();

    private async Task Serve()
    {
        try
        {
            while (true)
            {
                var context = await listener.GetContextAsync().ConfigureAwait(false);
                _ = Task.Run(() => Answer(context));
            }
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private void Answer(HttpListenerContext context)
    {
        using var body = new StreamReader(context.Request.InputStream, Encoding.UTF8);
        var headers = context.Request.Headers;
        var path = context.Request.Url!.AbsolutePath;
        Requests.Enqueue(new Request(
            context.Request.HttpMethod, path, body.ReadToEnd(), name => headers[name]));
        var (status, text) = answer(path);
        context.Response.StatusCode = status;
        context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
    }

    public sealed record Request(string Method, string Path, string Body, Func<string, string?> Header);
}

/// <summary>A player who is logged in, or not yet.</summary>
internal sealed class Login(string? token = "t0ken") : IAuthenticator
{
    public List<string> Asked { get; } = [];
    public int Invalidated { get; private set; }

    public void GetOrActualizeCredentials(
        bool failAsSoonAsPossible, Action<AuthMethod> onSuccess, Action<Exception>? onFail = null, string? reason = null)
    {
        Asked.Add($"{reason} {failAsSoonAsPossible}");
        if (token == null)
            onFail?.Invoke(new Rpc.Transport.UnauthorizedException("Client is unauthenticated.", 401));
        else
            onSuccess(new AuthToken(token));
    }

    public void InvalidateToken() => Invalidated++;
}

internal sealed class Connection : IConnectionChecker
{
    public List<bool> Heard { get; } = [];

    public void SetOnline(bool isOnline) => Heard.Add(isOnline);
}

/// <summary>Keeps everything that a transport logs.</summary>
internal sealed class TransportLog : ITransportLogger, ILogger
{
    public ConcurrentQueue<string> Lines { get; } = new();

    public void LogRequest(string method, string url, string? data, IReadOnlyDictionary<string, string> headers) =>
        Lines.Enqueue($"{method} {data} {string.Join(",", headers)}");

    public void LogResponse(string method, string url, string? response, int? resultCode, double requestTime, Exception? exception) =>
        Lines.Enqueue($"{resultCode} {response}");

    public void Logf(LogLevel level, string format, params string[] args) =>
        Lines.Enqueue(level + " " + (args.Length == 0 ? format : string.Format(format, args)));
}
