namespace Match3Editor;

/// <summary>Asks before unsaved levels are given up.</summary>
public sealed class QuitDialogue : Component
{
    public enum State
    {
        Wait,
        Quit,
        Cancel,
    }

    [Runtime]
    public State state { get; private set; }

    public IEnumerator<Wait> RunRoutine()
    {
        state = State.Wait;
        return Prompt.Ask(SceneObject, answer => state = answer, ("QuitButton", State.Quit), ("CancelButton", State.Cancel));
    }
}
