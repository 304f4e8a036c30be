namespace Game;

/// <summary>Gives people their places: two at a time, and who comes takes the place of whoever has been silent longer.</summary>
internal sealed class StoryCast
{
    private readonly string[] places = ["", ""];
    private int speaker = 1;

    /// <summary>Whoever spoke last stands there.</summary>
    public bool IsOnTheRight => speaker == 1;

    public IEnumerable<StateBehaviour> Act(StoryBeat beat)
    {
        if (beat.IsChange)
            return [new PeopleStepAside(), new ThingsChange(beat.Changes)];
        if (beat.IsNarration)
            return [new PeopleStepAside()];
        var place = Array.IndexOf(places, beat.Speaker);
        speaker = place < 0 ? 1 - speaker : place;
        places[speaker] = beat.Speaker;
        return [new PersonSpeaks(beat.Speaker, beat.Pose, IsOnTheRight)];
    }
}
