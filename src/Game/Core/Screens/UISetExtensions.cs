namespace Game;

public static class UISetExtensions
{
    /// <summary>Unless asked to, it tells nobody: a screen that shows what is so already must not change it again.</summary>
    public static void Set(this Toggle instance, bool value, bool sendCallback = false)
    {
        if (sendCallback)
            instance.IsOn = value;
        else
            instance.Show(value);
    }
}
