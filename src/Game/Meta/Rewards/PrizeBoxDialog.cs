using System;

namespace Game;

/// <summary>The way to the popups in which a chest is opened.</summary>
public partial class PrizeBoxDialog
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
