using static Game.LimitedTimeEventAssistant;

namespace Game;

/// <summary>Shows on a dialog which live event the level that it is about counts for.</summary>
public sealed class DialogEventFlair : Component
{
    /// <summary>All of the flair.</summary>
    public List<SceneObject> FlairAddendum = [];

    public List<Image> FlairImages = [];

    /// <summary>The first event that applies and has a picture here is the one that is shown.</summary>
    public List<EventTypePicture> EventFlairIcons = [];

    protected override void OnEnabled()
    {
        var picture = LevelProfile.Main is { } level ? GetCurrentActiveEvents().Where(candidate => Applies(candidate, level)).Select(PictureOf).FirstOrDefault(static found => found != null) : null;
        FlairAddendum.ForEach(part => part.Active = picture != null);
        if (picture != null)
            FlairImages.ForEach(image => image.Sprite = picture);
    }

    private static bool Applies(EventBase candidate, LevelProfile level) =>
        !(candidate is ChallengeEvent && candidate.IsEventCompleted()) && ChallengeEventAssistant.IsUnlocked(candidate) && candidate.AppliesToLevel(level);

    private Sprite? PictureOf(EventBase liveEvent) => EventFlairIcons.Find(entry => entry.EventType == liveEvent.GetEventType())?.Picture;

    public sealed class EventTypePicture
    {
        public EventType EventType;
        public Sprite? Picture;
    }
}
