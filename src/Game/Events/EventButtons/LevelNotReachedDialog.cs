using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>Says which level opens an event. It is shown with the event's type.</summary>
public sealed class LevelNotReachedDialog : DialogPanel
{
    /// <summary>For when that level is not known.</summary>
    [Required]
    public Text LevelStringStatic;

    [Required]
    public Text LevelStringDynamic;

    [TextKey]
    public string UnlockLevelLocKey = "Reach_level";

    private int _unlockLevel;

    public override void ShowScreen(object?[] input)
    {
        base.ShowScreen(input);
        _unlockLevel = input is [EventType type, ..] ? UnlockLevelOf(type) : 0;
        ShowTexts(_unlockLevel > 0);
        OnLocalizeString();
    }

    public void ShowTexts(bool isShowDynamicString) =>
        (LevelStringStatic.SceneObject.Active, LevelStringDynamic.SceneObject.Active) = (!isShowDynamicString, isShowDynamicString);

    public void OnLocalizeString()
    {
        if (_unlockLevel <= 0)
            return;
        if (Texts.Has(UnlockLevelLocKey))
            LevelStringDynamic.Value = Texts.Get(UnlockLevelLocKey).Replace("{0}", _unlockLevel.ToString(CultureInfo.InvariantCulture));
        else
            Log.Error($"Can't find translation for term \"{UnlockLevelLocKey}\"");
    }

    private static int UnlockLevelOf(EventType type)
    {
        if (LimitedTimeEventAssistant.GetFirstStarted(type) is { } liveEvent)
            return liveEvent.UnlockLevel;
        Log.Error("Can't find event for event type: " + type);
        return 0;
    }
}
