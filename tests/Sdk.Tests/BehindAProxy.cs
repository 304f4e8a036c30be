using System;
using System.Runtime.CompilerServices;

namespace Sdk.Tests;

internal static class BehindAProxy
{
    public const string Address = "http://127.0.0.1:1/";

    /// <summary>Nobody answers there. All that the tests call on this machine has to go past it.</summary>
    [ModuleInitializer]
    internal static void Move()
    {
        foreach (var kind in new[] { "http_proxy", "https_proxy", "all_proxy" })
            Environment.SetEnvironmentVariable(kind, Address);
        Environment.SetEnvironmentVariable("no_proxy", "intranet.example");
    }
}
