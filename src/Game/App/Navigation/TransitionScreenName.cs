namespace Game;

/// <summary>Names the dialog that stands for a screen of the bottom bar. Ask each time: the answer may change.</summary>
public class TransitionScreenName : RuntimeScriptableObject
{
    public string DefaultName = "";

    public virtual string GetName() => DefaultName;
}

/// <summary>Out of a tale the map has to be loaded first.</summary>
public sealed class MainMapButton : TransitionScreenName
{
    public override string GetName() => ServiceLocator.Find<ITalesNavigation>() is { IsPlayingTale: true } ? "LoadingMap" : DefaultName;
}

/// <summary>Straight into a tale where there is one to show, otherwise to their hub.</summary>
public sealed class TalesButton : TransitionScreenName
{
    public override string GetName() =>
        ServiceLocator.Find<ITalesNavigation>() is { IsNeedToAnimateHubReturn: false, CanShowTaleGameplay: true } ? "LoadingTales" : "TalesHub";
}

/// <summary>The mascot has two screens behind one button.</summary>
public sealed class CollectionsScreenTransition : TransitionScreenName
{
    private const string Upgrades = "ZazaraUpgradesScreen";

    public bool IsTransitionIntoLevelUpgradeScreenSupported;

    public static bool IsLevelUpState() => ServiceLocator.Find<IWardrobe>() is { IsUpgradeClaimable: true };

    public override string GetName() => UIAssistant.main.CurrentDialogName switch
    {
        (Upgrades or "CollectionsScreen") and var shown => shown,
        _ => IsTransitionIntoLevelUpgradeScreenSupported && IsLevelUpState() ? Upgrades : "LoadingCollections",
    };
}
