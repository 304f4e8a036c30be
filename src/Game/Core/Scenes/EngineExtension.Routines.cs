namespace Game;

/// <summary>What follows when something else is over.</summary>
public static partial class EngineExtension
{
    public static Routine StartCoroutineThenCall(this Component subject, IEnumerator<Wait> method, Action onComplete)
    {
        return subject.StartRoutine(Both());

        IEnumerator<Wait> Both()
        {
            yield return Wait.For(method);
            onComplete();
        }
    }

    /// <summary>
    /// Does the first part on another thread, where it must leave all engine objects alone, and goes on here afterwards,
    /// even if it failed.
    /// </summary>
    public static Routine AsyncAndContinue(this Component self, Action asyncAction, Action continueOnMain)
    {
        return self.StartRoutine(Both());

        IEnumerator<Wait> Both()
        {
            var work = Background.Watch(System.Threading.Tasks.Task.Run(asyncAction));
            yield return Wait.For(work);
            if (work.Exception?.InnerException is { } failure)
                EngineLog.Exception(failure, self);
            continueOnMain();
        }
    }

    /// <summary>Goes on at once when the flag is up already.</summary>
    public static IEnumerator<Wait> WaitOnCompleteThenCall(ReferenceValue<bool> complete, Action continueOnMain)
    {
        while (!complete.Value)
            yield return Wait.Frame;
        continueOnMain();
    }
}
