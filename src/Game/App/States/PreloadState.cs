using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>Where the game stands behind its title. It is left once, and not before the player's profile is there.</summary>
public class PreloadState : CoroutineConcreteState
{
    private const float TitleLingers = 5;

    protected override IEnumerator<Wait> ExitStateCoroutine(State to)
    {
        yield return Startup.PlayerReady;
        if (GraphicsHelper.HasInstance())
            GraphicsHelper.Instance.CleanLoadingImage(TitleLingers);
        yield return Wait.Frame;
    }
}
