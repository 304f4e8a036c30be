namespace Game;

/// <summary>Says what has become of the jackpot. Its clip plays whenever it appears.</summary>
public sealed class PrizeWheelJackpotCallout : Component
{
    public List<DeltaObjectAssociation> callouts = [];

    public void UpdateDelta(JackpotDelta delta)
    {
        SceneObject.Active = false;
        callouts.ForEach(callout => callout.words.Active = callout.delta == delta);
        SceneObject.Active = delta != JackpotDelta.Unchanged;
    }

    [Operation] public void OnAnimationFinished() => SceneObject.Active = false;

    public sealed class DeltaObjectAssociation
    {
        public JackpotDelta delta;
        public SceneObject words;
    }
}
