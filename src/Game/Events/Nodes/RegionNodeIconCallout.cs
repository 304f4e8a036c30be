namespace Game;

/// <summary>Pops the points that an event has gained up over its icon. All times are seconds.</summary>
public sealed class RegionNodeIconCallout : Component
{
    /// <summary>The event on the bus that plays it, too.</summary>
    [Required]
    public string PlayCalloutListenerString = "";

    [Required]
    public SceneObject CalloutObject;

    public float DisableCalloutAfter = 0.5f;
    public float DelayBetweenRepeats = 0.5f;
    public float DelayBeforeCalloutAnimations = 0.1f;

    /// <summary>Points that count several times are shown once, as their sum.</summary>
    public bool IsShowDoublePoints = true;

    public static void BroadcastPlayCalloutAnimation(string listener, int points, int repeats, EventBaseAnnouncable? evt) =>
        Messenger.Broadcast(listener, points, repeats, evt);

    /// <summary>Asked for while the map is away, it waits until the icon is seen again.</summary>
    public void PlayCalloutAnimation(int points, int repeats, EventBaseAnnouncable? evt = null)
    {
        if (points >= 1)
            RegionManager.Instance.StartRoutine(IsShowDoublePoints ? DoPlayCalloutAnimation(points * repeats, 1) : DoPlayCalloutAnimation(points, repeats));
    }

    protected override void OnCreated()
    {
        if (PlayCalloutListenerString.Length == 0)
            Log.Error("Missing PlayCalloutListenerString!");
        this.Hear<int, int, EventBaseAnnouncable?>(PlayCalloutListenerString, PlayCalloutAnimation);
        CalloutObject.Active = false;
    }

    private IEnumerator<Wait> DoPlayCalloutAnimation(int points, int repeats)
    {
        while (!IsDestroyed && !SceneObject.ActiveInHierarchy)
            yield return Wait.Frame;
        yield return Wait.Seconds(DelayBeforeCalloutAnimations);
        for (var shown = 0; shown < repeats && !IsDestroyed; shown++)
        {
            if (CalloutObject.GetComponentInChildren<Text>(includeInactive: true) is Text label)
                label.Value = FormattableString.Invariant($"+{points}");
            CalloutObject.Active = true;
            yield return Wait.Seconds(DisableCalloutAfter);
            if (!IsDestroyed)
                CalloutObject.Active = false;
            yield return Wait.Seconds(DelayBetweenRepeats);
        }
    }
}
