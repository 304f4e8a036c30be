namespace Vandrel.KZ.Tools;

/// <summary>The system's copy buffer.</summary>
public static class ClipboardUtils
{
    public static void WriteToClipboard(string text) => World.Current.Platform.Clipboard = text;

    public static string ReadFromClipboard() => World.Current.Platform.Clipboard;
}
