namespace Game;

/// <summary>What <see cref="UIAssistant"/> knows of a screen before it is there.</summary>
public sealed class Dialog
{
    /// <summary>By which everybody shows and hides it. Of a dialog with one panel both have the same name.</summary>
    [Identity]
    public string Name = "";

    /// <summary>Where the panel is, for the loading types that take it from a bundle.</summary>
    public AssetByGuidBundleReference? BundledAssetReference;

    /// <summary>The way back skips it.</summary>
    public bool IgnoreForPrevious;

    /// <summary>It hides nothing when it is shown.</summary>
    public bool IgnoreEverythingOnScreen;

    /// <summary>A screen or a bar that pages lie on: it is no page, covers nothing, and goes only when it is hidden by name.</summary>
    public bool IsGround;

    /// <summary>The names of the objects that it is made of.</summary>
    public List<string> Panels = [];

    /// <summary>Panels of other dialogs that stay when it is shown.</summary>
    public List<string> IgnorePanels = [];

    /// <summary>Of those that are loaded at the start, higher ones come first.</summary>
    public int Priority;

    /// <summary>The tag of the canvas on which it is placed.</summary>
    public string UIRootTag = "UI";

    public UIAssistant.LoadingType LoadingType = UIAssistant.LoadingType.AUTO_SYNC;

    public UIAssistant.UnloadBehaviour UnloadType;

    public UIAssistant.ButtonInteractionsType InteractionType;

    /// <summary>How it was shown the last time.</summary>
    [Engine.Runtime]
    public bool ShownAsPopup;

    /// <summary>That panel makes way when this is shown as a page.</summary>
    public bool Covers(DialogPanel other) =>
        !IgnoreEverythingOnScreen && !IsGround && !IgnorePanels.Contains(other.Name) && other.MyDialog is not { IsGround: true };
}

/// <summary>Clips that a panel plays when it makes way for a certain dialog, or comes with it.</summary>
public sealed class SpecialDialogClipPair
{
    public string dialog = "";

    public string clipShow = "";

    public string clipHide = "";
}

/// <summary>A button of a dialog. The panel tells it where it belongs, for <see cref="UIAssistant.CanClick"/>.</summary>
public interface IButtonInteractable
{
    string DialogName { get; set; }

    UIAssistant.ButtonInteractionsType InteractionType { get; set; }
}
