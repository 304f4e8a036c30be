using System;

namespace Game;

/// <summary>A popup in which a chest shakes, springs open and makes way for its rewards.</summary>
public partial class PrizeBoxDialog : DialogPanel
{
    /// <summary>A chest without a popup is open at once, so that its rewards are not lost.</summary>
    public static void Show(PrizeBoxType type, bool isOverlay, Action onClosed)
    {
        var name = type.ToString();
        if (UIAssistant.main.Dialogs.Exists(dialog => dialog.Name == name))
        {
            UIAssistant.main.ShowPopup(name, onClosed, name);
            return;
        }

        Log.Error($"{name} not registered with UIAssistant. Please add {name} in UIAssistant prefab");
        onClosed();
    }

    /// <summary>Its clip calls it at the end.</summary>
    public override void Close() => UIAssistant.main.HidePopup(Name);

    protected override void OnDisabled()
    {
        // When the game ends, there is no screen left to show the rewards on.
        if (UIAssistant.main == null || !UIAssistant.main.SceneObject.ActiveInHierarchy)
            onClosed = null;
        base.OnDisabled();
    }
}

/// <summary>Each is also the name of its popup.</summary>
public enum PrizeBoxType
{
    PrizeBoxBuyBittyBox = 4,
    PrizeBoxBuyFancyBox = 5,
    PrizeBoxChestBronze = 11,
    PrizeBoxChestSilver = 12,
    PrizeBoxChestGold = 13,
    PrizeBoxChestZazara = 14,
}
