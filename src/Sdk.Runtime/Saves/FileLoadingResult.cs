namespace Vandrel.KZ.Core.Persistence;

public enum FileLoadingResultEnum
{
    FileNotExists,
    ParsingFailed,
    Success,
}

/// <param name="ErrorMessage">What was wrong with the file.</param>
/// <param name="IsPutOff">The disk did not hand the file over, or not take its new form. It is still there, may well be sound, and waits for another start.</param>
/// <param name="IsFromCopy">The copy has served in its place, and may be a save behind.</param>
public sealed record FileLoadingResult(FileLoadingResultEnum Result, string? ErrorMessage = null, bool IsPutOff = false, bool IsFromCopy = false);
