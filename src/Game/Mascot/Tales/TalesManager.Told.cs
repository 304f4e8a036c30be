namespace Game;

/// <content>
/// Who comes back to a tale finds its tasks, without hearing again what led to them. Who has paid for a task and left
/// before it was told, hears it first.
/// </content>
public sealed partial class TalesManager
{
    public static bool IsTold => Preferences.GetString(ToldKey) == Place;

    private static string ToldKey => $"tale_told_{CofferData.CurrentTaleId}";

    private static string Place => $"{CurrentTaleProgress.PlayCount}.{CurrentTaleProgress.ChapterId}.{CurrentTaleProgress.TaskId}";

    private static void MarkAsTold()
    {
        Preferences.Set(ToldKey, Place);
        Preferences.Save();
    }
}
