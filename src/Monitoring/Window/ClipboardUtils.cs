namespace Vandrel.KZ.Tools;

public static class ClipboardUtils
{
    public static void WriteToClipboard(string text) => World.Current.Platform.Clipboard = text;

    public static string ReadFromClipboard() => World.Current.Platform.Clipboard;
}
