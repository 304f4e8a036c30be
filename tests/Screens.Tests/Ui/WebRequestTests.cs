using System.IO;
using System.Net;
using System.Text;
using Network;

namespace Game.Tests.Ui;

public class WebRequestTests : GameTest
{
    [Theory]
    [InlineData(200, "grüß", "PUT text/plain grüß", "")]
    [InlineData(200, "", "failed", "result is null.")]
    [InlineData(404, "gone", "failed", "could not complete:\nResponse[404]\nIsDone[True]\nIsError[False]")]
    public void OnlyANonEmptyAnswerWithStatus200Succeeds(int status, string content, string expected, string error)
    {
        using var server = new HttpListener();
        var address = BundleTests.Listen(server);
        var heard = "";
        new WebRequestBuilder(address).SetMethod("PUT").SetContentType("text/plain").SetContent(content)
            .Run(text => heard += text, () => heard += "failed");

        var call = server.GetContext();
        var body = new StreamReader(call.Request.InputStream).ReadToEnd();
        call.Response.StatusCode = status;
        call.Response.Close(
            Encoding.UTF8.GetBytes(body.Length == 0 ? "" : $"{call.Request.HttpMethod} {call.Request.ContentType} {body}"), willBlock: true);
        StepUntil(() => heard.Length > 0);
        Assert.Equal(expected, heard);
        Assert.Equal(error.Length == 0 ? [] : [$"WebRequestBuilder({address}) {error}"], TakeErrors());
    }
}
