namespace Rpc.Logger;

/// <summary>For a transport whose reports nobody wants.</summary>
public sealed class DummyLogger : ILogger
{
    public bool IsEnabled(LogLevel level) => false;

    public void Logf(LogLevel level, string format, params string[] args) { }
}
