namespace Game;

public enum StyleDecorators
{
    EventDecorator = 1,
}

/// <summary>A badge with a word on a style in the wardrobe, such as one that an event gives.</summary>
/// <param name="isVisible">Asked each time; without it, always.</param>
public sealed class StyleDecorator(string styleId = "", string localization = "", StyleDecorators decoratorType = default, Func<bool>? isVisible = null)
{
    public string StyleId = styleId;
    public string Localization = localization;
    public StyleDecorators DecoratorType = decoratorType;

    /// <summary>The style shows its price all the same.</summary>
    public bool IsShowPriceTag;

    public bool IsVisible() => isVisible == null || isVisible();
}

/// <summary>What a kind of badge looks like.</summary>
public sealed class StyleDecoratorObjectAssociation
{
    public StyleDecorators DecoratorType;
    public SceneObject? Template;
}
