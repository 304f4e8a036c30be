using System;
using System.Collections.Generic;
using System.Net;
using System.Net.WebSockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace Engine.Tests.Platform;

public class NetworkTests : WorldTest
{
    private readonly HttpListener server = new();
    private readonly string address;

    public NetworkTests()
    {
        address = $"http://127.0.0.1:{TestPort.Next()}/";
        server.Prefixes.Add(address);
        server.Start();
        _ = Serve();
    }

    public override void Dispose()
    {
        server.Stop();
        base.Dispose();
    }

    [Theory]
    [InlineData("echo", 200, "POST hello 7-")]
    [InlineData("missing", 404, "nothing here")]
    public void AnAnswerWithAnErrorStatusIsStillAnAnswer(string path, int status, string text)
    {
        var request = Await(new HttpRequest("POST", address + path) { Body = "hello"u8.ToArray(), From = 7 });
        Assert.Equal((status, text, ""), (request.Status, Encoding.UTF8.GetString(request.Answer), request.Error));
    }

    [Fact]
    public void FailedRequestHasStatusZeroAndAnError()
    {
        var slow = Await(new HttpRequest("GET", address + "slow") { TimeLimit = TimeSpan.FromMilliseconds(100) });
        Assert.Equal((0, true), (slow.Status, slow.HasTimedOut));
        var nobody = Await(new HttpRequest("GET", "http://127.0.0.1:1/"));
        Assert.Equal((0, false), (nobody.Status, nobody.HasTimedOut));
        Assert.NotEmpty(nobody.Error);
        var tooLong = Await(new HttpRequest("GET", address + "missing") { MostBytes = 11 });
        Assert.Equal((0, "The answer is longer than 11 bytes"), (tooLong.Status, tooLong.Error));
        Assert.Equal("The answer is longer than 67108864 bytes", Await(new HttpRequest("GET", address + "vast") { TimeLimit = TimeSpan.FromSeconds(30) }).Error);
        Assert.NotEmpty(Await(new HttpRequest("GET", "nonsense")).Error);
    }

    [Fact]
    public void ASocketCarriesTextsBothWaysAndClosesOnce()
    {
        var heard = new List<string>();
        using var socket = new TextSocket();
        socket.Opened += () => Note("open");
        socket.Received += text => Note(text.Length > 100 ? "long " + text.Length : text);
        socket.Closed += closure => Note($"closed {closure.Code} {closure.Reason} {closure.WasClean}");
        socket.Open(new Uri(address.Replace("http", "ws") + "socket"), TimeSpan.FromSeconds(60));
        Until(() => socket.IsOpen);
        socket.Send("hello");
        socket.Send(new string('x', 100_000));
        socket.Send("bye");
        Until(() => heard.Count >= 4);
        Assert.Equal(["open", "hello", "long 100000", "closed 1000 bye True"], heard);
        Assert.False(socket.Send("too late"));

        void Note(string what)
        {
            lock (heard)
                heard.Add(what);
        }
    }

    [Fact]
    public void ASocketClosesWhenTheOtherSideStopsAnswering()
    {
        var isClosed = false;
        using var socket = new TextSocket { KeepAliveTime = TimeSpan.FromMilliseconds(100) };
        socket.Closed += _ => isClosed = true;
        socket.Open(new Uri(address.Replace("http", "ws") + "deaf"), TimeSpan.FromSeconds(60));
        Until(() => isClosed);
    }

    private static HttpRequest Await(HttpRequest request)
    {
        request.Send();
        Until(() => request.IsDone);
        return request;
    }

    private static void Until(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, 120_000));

    private async Task Serve()
    {
        try
        {
            while (true)
                _ = Answer(await server.GetContextAsync().ConfigureAwait(false));
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
            // The server was closed, because the test is over.
        }
    }

    private static async Task Answer(HttpListenerContext context)
    {
        var path = context.Request.Url!.AbsolutePath;
        if (path == "/socket")
        {
            await Echo((await context.AcceptWebSocketAsync(null).ConfigureAwait(false)).WebSocket).ConfigureAwait(false);
            return;
        }

        if (path == "/deaf")
        {
            await context.AcceptWebSocketAsync(null).ConfigureAwait(false);
            return;
        }

        if (path == "/vast")
        {
            context.Response.ContentLength64 = (64 << 20) + 1;
            await context.Response.OutputStream.WriteAsync(new byte[1]).ConfigureAwait(false);
            return;
        }

        if (path == "/slow")
            await Task.Delay(1000).ConfigureAwait(false);
        var buffer = new byte[100];
        var length = await context.Request.InputStream.ReadAsync(buffer).ConfigureAwait(false);
        var found = path == "/echo";
        context.Response.StatusCode = found ? 200 : 404;
        var range = context.Request.Headers["Range"]?.Replace("bytes=", "");
        var text = found
            ? $"{context.Request.HttpMethod} {Encoding.UTF8.GetString(buffer, 0, length)} {range}"
            : "nothing here";
        context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: false);
    }

    private static async Task Echo(WebSocket socket)
    {
        var buffer = new byte[200_000];
        while (true)
        {
            var length = 0;
            ValueWebSocketReceiveResult part;
            do
            {
                part = await socket.ReceiveAsync(buffer.AsMemory(length), default).ConfigureAwait(false);
                length += part.Count;
            }
            while (!part.EndOfMessage);
            if (length == 3)
            {
                await socket.CloseAsync(WebSocketCloseStatus.NormalClosure, "bye", default).ConfigureAwait(false);
                return;
            }

            await socket.SendAsync(buffer.AsMemory(0, length), WebSocketMessageType.Text, true, default).ConfigureAwait(false);
        }
    }
}
