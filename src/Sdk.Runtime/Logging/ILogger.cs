namespace Vandrel.KZ.Core.Logging;

/// <summary>Where the lines of all sources go. A text without arguments is written as it stands, braces and all.</summary>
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
