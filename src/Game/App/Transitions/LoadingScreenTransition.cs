using System.Collections.Generic;
using Engine;
using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>The loading screen covers everything before the old screen goes, and leaves when the new one stands.</summary>
public class LoadingScreenTransition : CoroutineTransition
{
    private const string Curtain = "Loading";

    protected override Component _coroutineOwner => Glimmerhold.Instance;

    protected override IEnumerator<Wait> BeginCoroutine(State to, State? from)
    {
        UIAssistant.main.ShowDialog(Curtain);
        yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations(waitFrameBefore: true));
    }

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        UIAssistant.main.HideDialog(Curtain);
        yield return Wait.Frame;
    }
}
