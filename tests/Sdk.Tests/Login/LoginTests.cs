using System;
using Vandrel.KZ;

namespace Sdk.Tests.Logins;

public class LoginTests : OnlineTest
{
    [Fact]
    public void Smoke()
    {
        Play();
        var id = KZApi.UserId;
        Assert.NotEqual(Guid.Empty, id);
        Server.Stop();
        Server.Start();
        Play(device: "tablet");
        Assert.NotEqual(id, KZApi.UserId);
        Assert.Null(Outcome((ok, fail) => KZLinker.LinkFB("1", "t", ok, fail)));
        Play();
        Assert.Equal(id, KZApi.UserId);
    }
}
