namespace Game;

/// <summary>A screen that an event brings along, to be shown inside one of the game's own dialogs.</summary>
public abstract class SkinnableDialogParams : Component
{
    /// <summary>What the dialog calls when it has gone.</summary>
    [Runtime]
    public Action? ScreenOnClosed { get; set; }

    /// <summary>Plays the two clips below; none leaves the dialog without a motion of its own.</summary>
    public ClipPlayer? IntroOutroAnims { get; set; }

    public string IntroAnimName { get; set; } = "";

    public string OutroAnimName { get; set; } = "";

    /// <param name="input">What the dialog was shown with.</param>
    public abstract void ShowScreen(object?[] input);

    /// <summary>Clips call it.</summary>
    [Operation] public void PlaySoundEffect(string clip) => AudioAssistant.Shot(clip);

    /// <summary>What enter does in the dialog that shows it.</summary>
    protected void MakePrimary(Control? button)
    {
        if (GetComponentInParent<DialogPanel>(includeInactive: true) is DialogPanel host)
            host.PrimaryButton = button;
    }
}
