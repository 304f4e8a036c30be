namespace Vandrel.KZ.Core.Persistence;

public enum FileLoadingResultEnum
{
    FileNotExists,
    ParsingFailed,
    Success,
}

/// <param name="ErrorMessage">What was wrong with the file.</param>
/// <param name="IsUnreadable">The disk did not hand the file over. It is still there, and may well be sound.</param>
public sealed record FileLoadingResult(FileLoadingResultEnum Result, string? ErrorMessage = null, bool IsUnreadable = false);
