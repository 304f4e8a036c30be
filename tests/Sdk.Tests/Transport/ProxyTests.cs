using System;
using System.Net.Http;
using Engine.Tests;

namespace Sdk.Tests.Transport;

public class ProxyTests : WorldTest
{
    [Theory]
    [InlineData("http://127.0.0.1:5/", null)]
    [InlineData("ws://localhost:5/", null)]
    [InlineData("https://intranet.example/", null)]
    [InlineData("https://example.org/", UnreachableProxy.Address)]
    [InlineData("ws://example.org/", UnreachableProxy.Address)]
    public void Only_calls_to_other_machines_use_the_proxy(string address, string? proxy) =>
        Assert.Equal(proxy, HttpClient.DefaultProxy.GetProxy(new Uri(address))?.AbsoluteUri);
}
