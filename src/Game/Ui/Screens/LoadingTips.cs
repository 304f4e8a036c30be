namespace Game;

/// <summary>Shortens a wait with something useful to know, another thing each time.</summary>
public sealed class LoadingTips : Component
{
    private static int next;

    [Required]
    private Text text;

    /// <summary>What the keys of the tips begin with; a number from 1 follows.</summary>
    public string Tips { get; set; } = "";

    protected override void OnEnabled()
    {
        next++;
        if (!Texts.Has(Tips + next))
            next = 1;
        text.Key = Tips + next;
    }
}
