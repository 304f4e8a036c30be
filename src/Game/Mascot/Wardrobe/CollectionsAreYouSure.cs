namespace Game;

/// <summary>Reminds the player of an upgrade that he has not claimed, before he leaves.</summary>
public sealed class CollectionsAreYouSure : DialogPanel
{
    public const string DialogName = "CollectionsAreYouSure";

    /// <summary>Off where he sees his upgrades already.</summary>
    public bool IsTakeUserToLevelUpState;

    [Required]
    private Image upgradePicture;

    [Required]
    private Text upgradeName;

    private Action? _buttonClickPredicate;

    /// <param name="input">What happens when he stays, and what he was about to do.</param>
    public override void ShowScreen(object?[] input)
    {
        base.ShowScreen(input);
        if (input.Length > 1)
            _buttonClickPredicate = input[1] as Action;
        if (LevelUpManager.Instance.GetCurrentThresholdData() is not LevelUpgradeRewardData upgrade)
            return;
        upgrade.LoadDisplayTemplate();
        (upgradePicture.Sprite, upgradeName.Value) = (upgrade.Picture, upgrade.LocalizedName);
    }

    [Operation] public void OnButtonClick_LevelUp()
    {
        if (IsTakeUserToLevelUpState)
            MessageEvents.CollectionMainMenu.ClickOnUpgradesButton.Broadcast();
        UIAssistant.main.HideDialog(DialogName);
    }

    [Operation] public void OnButtonClick_NoThanks()
    {
        // First the way, then the dialog: no button of the bar leads anywhere while something leaves.
        if (_buttonClickPredicate == null)
            Log.Error("_buttonClickPredicate is null, can't take user to correct state");
        else
            _buttonClickPredicate();
        UIAssistant.main.HideDialog(DialogName);
    }
}
