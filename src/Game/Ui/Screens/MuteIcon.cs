namespace Game;

/// <summary>A picture that says whether there is music. Whoever switches it calls <see cref="UpdateIcon"/>.</summary>
public sealed class MuteIcon : Component
{
    [Required]
    public Sprite? on;

    [Required]
    public Sprite? off;

    /// <summary>None takes the one on the same object.</summary>
    [Content]
    private Image image;

    [Operation] public void UpdateIcon()
    {
        if (image == null)
            image = GetComponent<Image>()!;
        image.Sprite = AudioAssistant.main.mute_music ? off : on;
    }

    protected override void OnEnabled() => UpdateIcon();
}
