namespace Game;

/// <summary>For routines that go on when the screens have come to rest.</summary>
public partial class UIAssistant
{
    /// <summary>Something still moves, or is still to come.</summary>
    public static bool IsAnyTweenOrAnimations() =>
        animationCount > 0 || RectTransformFlyInComponent.ActiveTweens > 0 || IsAnyLoadingOperations();

    /// <param name="waitFrameBefore">Gives what was just asked for a frame to begin.</param>
    public static IEnumerator<Wait> WaitWhileAnyTweenOrAnimations(bool waitFrameBefore = false)
    {
        if (waitFrameBefore)
            yield return Wait.Frame;
        while (IsAnyTweenOrAnimations())
            yield return Wait.Frame;
    }

    /// <summary>
    /// A moment for what the player has just got or done, before the next thing covers it. His hand rests, or he could leave before that
    /// comes. A tap or a key goes on at once, but not the second of a double tap on what came before.
    /// </summary>
    public static IEnumerator<Wait> LetBeSeen(float seconds)
    {
        const float doubleTap = 0.4f;
        using var hold = ControlAssistant.main.HoldUIInput();
        var begin = Time.Now;
        do
            yield return Wait.Frame;
        while (Time.Now < begin + seconds && (Time.Now < begin + doubleTap || !WantsToGoOn()));

        static bool WantsToGoOn() => Input.WasPressed(MouseButton.Left) || Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space) || Input.WasPressed(Key.Escape);
    }

    /// <summary>Waits until the dialog is the page on top, and on until it is no longer.</summary>
    public static IEnumerator<Wait> WaitOpeningDialogClose([NameOf(typeof(Dialog))] string dialogName) => WaitThrough(dialogName, alsoCovered: false);

    /// <summary>The same, except that the dialog may be covered by others meanwhile.</summary>
    public static IEnumerator<Wait> WaitOpeningDialogNotInStack([NameOf(typeof(Dialog))] string dialogName) => WaitThrough(dialogName, alsoCovered: true);

    /// <summary>Shows a page and lasts until it has been closed, also when others cover it meanwhile. One that cannot come is over at once.</summary>
    public static IEnumerator<Wait> ShowThrough([NameOf(typeof(Dialog))] string dialogName, params object?[] input)
    {
        yield return Wait.For(main.DoShowDialog(dialogName, immediate: false, isPopup: false, input));
        while (main.StackContainsDialog(dialogName) || animationCount > 0)
            yield return Wait.Frame;
    }

    /// <summary>A step for the map's queue that shows a dialog and keeps the map's buttons still meanwhile.</summary>
    /// <param name="routine">Lasts as long as the dialog.</param>
    public static FlowOperationBase CreateDialogDisplayOperation(IEnumerator<Wait> routine, int priority, string name)
    {
        var task = new Task($"{name}.Enter", new CoroutineTaskAdapter(Glimmerhold.Instance, routine));
        var operation = new TaskFlowOperation(task, name, priority);
        operation.OnFinished += static () => EngineLog.Info("CreateDialogDisplayOperation finished");
        return new OperationMapUIInputLockAdapter(operation);
    }

    private static IEnumerator<Wait> WaitThrough(string dialogName, bool alsoCovered)
    {
        while (main.CurrentDialogName != dialogName)
            yield return Wait.Frame;
        while (main.CurrentDialogName == dialogName || (alsoCovered && main.StackContainsDialog(dialogName)))
            yield return Wait.Seconds(0.25);
        while (animationCount > 0)
            yield return Wait.Frame;
    }
}
