namespace Match3Editor;

/// <summary>The keyboard as the editor's shortcuts ask for it.</summary>
internal static class Keys
{
    private static readonly Key[] All = Enum.GetValues<Key>();

    public static bool Control => IsDown(Key.LeftControl) || IsDown(Key.RightControl);

    /// <summary>Delete, the arrows, copy and paste then belong to the text.</summary>
    public static bool IsTyping => Focus.Current is InputField;

    /// <summary>Something went down in this frame, and it was not the left button.</summary>
    public static bool Interrupts =>
        !Input.WasPressed(MouseButton.Left) && (Input.WasPressed(MouseButton.Right) || Input.WasPressed(MouseButton.Middle) || All.Any(Input.WasPressed));

    /// <summary>Also for a quick hand that has let go again within the frame.</summary>
    public static bool IsDown(Key modifier) => Input.IsHeld(modifier) || Input.WasReleased(modifier);

    /// <summary>A field hands its number over when it is left.</summary>
    public static void EndTyping() => Focus.Current = null;
}
