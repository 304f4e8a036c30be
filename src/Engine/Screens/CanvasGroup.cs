namespace Engine;

/// <summary>Fades and locks all that is below it together.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>Off, the controls below look and act as if each were off.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Off, the pointer goes through everything below.</summary>
    public bool TakesPointer { get; set; } = true;

    /// <summary>What groups further up say does not count here.</summary>
    public bool IgnoresParents { get; set; }
}
