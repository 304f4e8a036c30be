namespace Vandrel.KZ.Core.Logging;

/// <summary>Writes the log lines of all sources. A text without arguments is written unchanged, even if it has braces.</summary>
public interface ILogger
{
    void Log(string format, params string[] args);
    void LogWarning(string format, params string[] args);
    void LogError(string format, params string[] args);

    /// <summary>A line for the crash reporter's own log only.</summary>
    void LogToFirebase(string format, params string[] args);

    /// <summary>A line that the crash reporter sends as a report.</summary>
    void LogAndSendToFirebase(string format, params string[] args);
}
