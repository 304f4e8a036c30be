using CostType = Game.LevelPassOfferDisplayClient.OfferData.CostType;

namespace Game;

/// <summary>
/// Something that the mascot can wear, and how one gets it. There is one object for each, which changes with the configuration, so
/// keep it and ask it again.
/// </summary>
public sealed partial class Style(string id = "")
{
    public string Id = id;

    /// <summary>There is something to pay for it, once level and date allow.</summary>
    public bool Purchasable;

    public int DisplayLevel = -1;
    public DateTime DisplayDate = DateTime.MinValue;
    public int PurchasableLevel = -1;
    public DateTime PurchasableDate = DateTime.MinValue;
    public int CountdownShowLevel = int.MaxValue;
    public DateTime CountdownShowDate = DateTime.MaxValue;

    /// <summary>The shelf on which it stands. Without one it is on none.</summary>
    public string? Category;

    /// <summary>The smaller number stands first.</summary>
    public int SortPriority;

    public CostType CostType = CostType.unknown;
    public int CostAmount;

    /// <summary>Where the player is sent who cannot buy it; empty for the map.</summary>
    public string DirectNavigationTarget = "";

    private StyleDefinition? definition;

    /// <summary>None while the style's bundle is on its way.</summary>
    public Sprite? Icon => definition != null ? definition.Icon : null;

    /// <inheritdoc cref="Icon"/>
    public SceneObject? Template => definition != null ? definition.Template : null;

    public StyleDefinition? GetStyleDefinition() => definition;

    public void SetDefinition(StyleDefinition? next) => definition = next;
}
