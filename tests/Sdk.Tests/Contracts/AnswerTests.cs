using System;
using System.Linq;
using Net.Vandrel.Appstatus;
using Net.Vandrel.Kzmetrics;
using Net.Vandrel.Services.Whirlen;
using Console1 = Net.Vandrel.Pelican.Auth;
using Console2 = Net.Vandrel.Pelican2;

namespace Sdk.Tests.Contracts;

/// <summary>Answers exactly as the platform sends them, because our own server and client could share a mistake.</summary>
public class AnswerTests
{
    private const string Time = "\"2024-03-01T17:30:00.000+05:30\"";
    private const string Version = """{"timestamp":""" + Time + ""","author":"a","revision":"r","version":"1"}""";

    [Theory]
    [InlineData(typeof(AppStatusServiceClient), "Time", """{"serviceTime":""" + Time + "}")]
    [InlineData(
        typeof(AppStatusServiceClient),
        "Status",
        """{"data":{"launcherVersion":""" + Version + ""","sdkVersion":""" + Version + ""","servicesVersions":{},"unifiedApiVersion":""" + Version
        + """},"jvm":{"uptimeMillis":5,"cores":2,"version":"v","vmName":"n","uptime":"u","vendorVersion":"w"},"meta":{"serviceTime":""" + Time
        + """},"health":{"summary":"OK","health":[{"name":"disk","status":"DEFUNCT"}]}}""")]
    [InlineData(typeof(MetricsServiceClient), "ListMetrics", """{"metrics":[{"counter":{"role":"r","initial":1,"label":"l"}}]}""")]
    [InlineData(typeof(Console1.PermsServiceClient), "GetPerms", """{"appId":"0a1b2c3d-4e5f-6071-8293-a4b5c6d7e8f9","access":{}}""")]
    [InlineData(typeof(Console1.PermsServiceClient), "GetTargetPerms", """{"GetTargetPermsReponse":{"access":{}}}""")]
    [InlineData(typeof(Console2.Auth.AuthServiceClient), "Login", """{"Success":{"MfaRequest":{"sms":{"token":"t"}}}}""")]
    [InlineData(typeof(EventServiceClient), "SendEvent", """{"Success":{"eventId":"e","unknownFields":[]}}""")]
    public void Answers_of_the_platform_are_read_and_written_unchanged(Type client, string method, string answer)
    {
        var type = Parameter(client, method, "onSuccess").GenericTypeArguments[0];
        Assert.Equal(answer, Wire.Write(type, Wire.Read(type, answer)));
    }

    [Fact]
    public void The_second_console_uses_its_own_types_and_not_others_of_the_same_name()
    {
        Assert.Equal(typeof(Console2.Auth.LoginRequest), Parameter(typeof(Console2.Auth.AuthServiceClient), "Login", "data"));
        Assert.Equal(typeof(Console2.Admin.GroupID), Parameter(typeof(Console2.Admin.GroupsServiceClient), "Retrieve", "id"));
    }

    private static Type Parameter(Type client, string method, string name) =>
        client.GetMethod(method)!.GetParameters().Single(parameter => parameter.Name == name).ParameterType;
}
