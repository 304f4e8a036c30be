namespace Game;

/// <content>
/// Who comes back to a tale finds its tasks, without hearing again what led to them. Who has paid for a task and left
/// before it was told, hears it first. After the last task of a chapter that is how it ends, and its chest is owed until then.
/// </content>
public sealed partial class TalesManager
{
    /// <summary>Stands before a place that the player has paid for here, and has yet to hear.</summary>
    private const string Untold = "untold ";

    /// <summary>Whoever has come to the middle of a chapter otherwise, such as on another device, finds its tasks.</summary>
    public static bool IsTold
    {
        get
        {
            var last = Preferences.GetString(ToldKey);
            return !Instance.HasUntoldEnd(CofferData.CurrentTaleId) && (CurrentTaleProgress.TaskId > 0 ? last != Untold + Place : last == Place);
        }
    }

    private static string ToldKey => $"tale_told_{CofferData.CurrentTaleId}";

    private static string Place => $"{CurrentTaleProgress.PlayCount}.{CurrentTaleProgress.ChapterId}.{CurrentTaleProgress.TaskId}";

    /// <summary>The player has paid for a chapter's last task, and has not come to its chest.</summary>
    public bool HasUntoldEnd(int taleId) => UntoldEnd(taleId) != null;

    private TaleChapterData? UntoldEnd(int taleId) => _talesData.GetValueOrDefault(taleId)?.Values.FirstOrDefault(
        chapter => !PromiseOf(taleId, chapter.ChapterPelicanIdentifier).IsPaid && chapter.Enabled);

    private bool ReturnToUntoldEnd()
    {
        var taleId = CofferData.CurrentTaleId;
        var chapter = UntoldEnd(taleId);
        IsTransitionToNextChapter = chapter != null;
        if (chapter == null)
            return false;
        _currentTalesData = chapter;
        _previousChapterRewardTier = GetChapterRewardHistory(taleId, chapter.ChapterPelicanIdentifier).LastOrDefault("");
        return true;
    }

    private static void MarkPlace(bool isTold)
    {
        Preferences.Set(ToldKey, isTold ? Place : Untold + Place);
        Preferences.Save();
    }
}
