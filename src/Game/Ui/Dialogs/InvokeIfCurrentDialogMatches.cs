namespace Game;

/// <summary>Passes on a click or clip event only while the page on top is one of <see cref="dialogNamesToMatch"/>. Popups do not count.</summary>
public class InvokeIfCurrentDialogMatches : Component
{
    public List<string> dialogNamesToMatch = [];

    public EventList MethodsToInvoke { get; } = new();

    [Operation]
    public virtual void InvokeIfCurrentDialogAtTopOfStack()
    {
        if (dialogNamesToMatch.Contains(UIAssistant.main.CurrentDialogName))
            MethodsToInvoke.Invoke();
    }
}

/// <summary>Like <see cref="InvokeIfCurrentDialogMatches"/>, but does nothing during a tutorial.</summary>
public sealed class InvokeIfCurrentDialogMatchesAndNotTutorial : InvokeIfCurrentDialogMatches
{
    public override void InvokeIfCurrentDialogAtTopOfStack()
    {
        if (!Glimmerhold.inTutorial())
            base.InvokeIfCurrentDialogAtTopOfStack();
    }
}
