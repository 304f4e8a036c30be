namespace Vandrel.KZ.Core.Persistence;

public enum FileLoadingResultEnum
{
    FileNotExists,
    ParsingFailed,
    Success,
}

/// <param name="ErrorMessage">What was wrong with the file.</param>
public sealed record FileLoadingResult(FileLoadingResultEnum Result, string? ErrorMessage = null);
