using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>The loading screen covers everything before the old screen goes, and leaves when the new one stands.</summary>
public class LoadingScreenTransition : GameTransition
{
    public const string Curtain = "Loading";

    protected override IEnumerator<Wait> BeginCoroutine(State to, State? from)
    {
        UIAssistant.main.ShowDialog(Curtain);
        yield return SettleAfterFrame;
    }

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        UIAssistant.main.HideDialog(Curtain);
        yield return Wait.Frame;
    }
}

/// <summary>The same, into a map. Its levels count for it only once it has been entered.</summary>
public class LoadingScreenTransitionProgressionSet : LoadingScreenTransition
{
    /// <summary>None is the main map, but content has to say so: an event whose way forgot it could never be won.</summary>
    [Required]
    public ProgressionType? TransitionTo;

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        UIAssistant.main.HideDialog(Curtain);
        Level.CurrentProgressionType = TransitionTo ?? ProgressionType.MainMap;
        yield return Wait.Frame;
    }
}

/// <summary>The curtain of the tales.</summary>
public class LoadingTalesTransition : GameTransition
{
    public const string Curtain = "LoadingTales";

    protected override IEnumerator<Wait> BeginCoroutine(State to, State? from)
    {
        UIAssistant.main.ShowDialog(Curtain);
        yield return Settle;
    }

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        UIAssistant.main.HideDialog(Curtain);
        yield return Settle;
    }
}

/// <summary>The same, with both bars waiting behind it.</summary>
public sealed class LoadingHubTransition : LoadingTalesTransition
{
    protected override IEnumerator<Wait> BeginCoroutine(State to, State? from)
    {
        MainMapState.ShowBars();
        yield return Wait.For(base.BeginCoroutine(to, from));
    }
}
