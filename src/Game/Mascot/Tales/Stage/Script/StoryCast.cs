namespace Game;

/// <summary>Gives people their places: two at a time, and who comes takes the place of whoever has been silent longer.</summary>
/// <param name="sideOf">How far to the right of the middle a thing lies, in units of art.</param>
internal sealed class StoryCast(Func<string, float> sideOf)
{
    /// <summary>What lies nearer to it can be seen whoever speaks.</summary>
    private const float Middle = 100;

    private readonly string[] places = ["", ""];
    private int speaker = 1;

    /// <summary>Where the things lie that the next speaker must not hide; 0 once somebody has come.</summary>
    private float view;

    /// <summary>Whoever spoke last stands there.</summary>
    public bool IsOnTheRight => speaker == 1;

    /// <summary>All have stepped aside, and speak of these things now. Whoever comes first leaves the view of them free.</summary>
    public void TurnTo(IReadOnlyList<string> things) => view = things.Count == 0 ? 0 : things.Average(sideOf);

    public IEnumerable<StateBehaviour> Act(StoryBeat beat)
    {
        if (beat.IsChange)
        {
            TurnTo(beat.Changes);
            return [new PeopleStepAside(), new ThingsChange(beat.Changes)];
        }

        if (beat.IsNarration)
            return [new PeopleStepAside()];
        var place = Array.IndexOf(places, beat.Speaker);
        if (place >= 0)
            places[place] = "";
        speaker = view < -Middle ? 1 : view > Middle ? 0 : place < 0 ? 1 - speaker : place;
        places[speaker] = beat.Speaker;
        view = 0;
        return [new PersonSpeaks(beat.Speaker, beat.Pose, IsOnTheRight)];
    }
}
