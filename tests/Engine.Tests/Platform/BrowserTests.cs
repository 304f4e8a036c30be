using System;

namespace Engine.Tests.Platform;

public class BrowserTests
{
    [Theory]
    [InlineData("https://example.org/help?topic=1", "https://example.org/help?topic=1")]
    [InlineData("http://example.org/a b", "http://example.org/a%20b")]
    [InlineData("file:///bin/sh", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("example.org; reboot", null)]
    [InlineData("", null)]
    public void OnlyWebPagesAreOpened(string address, string? opened)
    {
        var machine = new WithBrowser();
        Assert.Equal((opened != null, opened), (machine.OpenAddress(address), machine.Opened));
    }

    private sealed class WithBrowser : Engine.Platform
    {
        public string? Opened { get; private set; }

        protected override bool OpenBrowser(Uri address)
        {
            Opened = address.AbsoluteUri;
            return true;
        }
    }
}
