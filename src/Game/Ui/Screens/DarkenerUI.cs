namespace Game;

/// <summary>Night over everything, for screens that follow each other without a look at what lies behind.</summary>
public sealed class DarkenerUI : DialogPanel
{
    public const string DialogName = "Darkener";

    public static void Show() => UIAssistant.main.ShowPopup(DialogName);

    public static void Hide() => UIAssistant.main.HidePopup(DialogName);
}
