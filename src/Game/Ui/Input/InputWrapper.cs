namespace Game;

/// <summary>Reads key presses for the game. Code can also simulate one.</summary>
public static class InputWrapper
{
    private static Key keyCode;

    public static bool GetKeyDown(Key key) => (keyCode != Key.None && keyCode == key) || Input.WasPressed(key);

    public static bool GetKeyDown(string name) => Enum.TryParse<Key>(name, ignoreCase: true, out var key) && GetKeyDown(key);

    /// <summary>The key counts as pressed in every frame from now on.</summary>
    public static void SetKey(Key key) => keyCode = key;

    public static void ClearKey() => keyCode = Key.None;
}
