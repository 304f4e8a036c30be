namespace Vandrel.KZ.Core.Persistence;

public enum FileLoadingResultEnum
{
    FileNotExists,
    ParsingFailed,
    Success,
}

/// <param name="ErrorMessage">What was wrong with the file.</param>
/// <param name="IsUnreadable">The disk did not hand the file over, or not take its new form. It is still there, and may well be sound.</param>
/// <param name="IsFromCopy">The copy has served in its place, and may be a save behind.</param>
public sealed record FileLoadingResult(FileLoadingResultEnum Result, string? ErrorMessage = null, bool IsUnreadable = false, bool IsFromCopy = false);
