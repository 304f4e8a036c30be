namespace Rpc.Logger;

/// <summary>Drops all log lines of a transport.</summary>
public sealed class DummyLogger : ILogger
{
    public bool IsEnabled(LogLevel level) => false;

    public void Logf(LogLevel level, string format, params string[] args) { }
}
