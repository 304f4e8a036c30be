using StyleEvents = Game.MessageEvents.StylesAssistantEvents;

namespace Game;

/// <summary>Marks in the wardrobe the styles that can be won in this event.</summary>
public sealed partial class LongFormEvent
{
    private readonly List<StyleDecorator> _styleDecorators = [];

    public void CreateStyleDecorator()
    {
        if (_skinnedEventData == null)
        {
            LogError("_skinnedEventData is null. Can't get data for event decorator. Make sure that asset bundle is downloaded and initialized, before calling this method");
            return;
        }

        var styles = _thresholdData.Values.SelectMany(static threshold => threshold.Rewards).Where(static reward => reward.Type == RewardType.zazara_style);
        _styleDecorators.AddRange(styles.Select(static reward => reward.Id ?? "").Where(IsStyleDecoratorVisible).Select(id => new StyleDecorator(
            id, _skinnedEventData.StyleDecoratorLocalization, StyleDecorators.EventDecorator, () => IsStyleDecoratorVisible(id))));
        BroadcastDecorators();
    }

    public bool IsStyleDecoratorVisible(string styleId) =>
        !HasExpired && StylesAssistant.HasInstance() && !StylesAssistant.Instance.IsStyleOwned(styleId);

    public void BroadcastDecorators() => _styleDecorators.ForEach(StyleEvents.AddStyleDecorator.Broadcast);

    public void UpdateVisibleStyles() => RemoveStyleDecorators(static decorator => !decorator.IsVisible());

    public void RemoveAllStyleDecorators() => RemoveStyleDecorators(static _ => true);

    private void RemoveStyleDecorators(Predicate<StyleDecorator> isGone)
    {
        _styleDecorators.FindAll(isGone).ForEach(StyleEvents.RemoveStyleDecorator.Broadcast);
        _styleDecorators.RemoveAll(isGone);
    }

    private void FollowStyles()
    {
        Listen(StyleEvents.RequestForAllStyleDecorator, BroadcastDecorators);
        Listen(StylesAssistant.NewStyleRewarded, UpdateVisibleStyles);
    }
}
