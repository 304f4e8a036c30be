namespace Game;

/// <summary>Offers the tasks to the player.</summary>
public sealed class ShowTalesTaskUi : DelayedBehaviour
{
    public ShowTalesTaskUi() => Delay = -1;

    protected override void SendMessage() => TalesManager.Events.OnShowTasksUI.Broadcast();
}

/// <summary>Asks for a step of the lesson on tasks.</summary>
public sealed class ShowTalesTutorial : DelayedBehaviour
{
    public int TutorialId = -1;

    public ShowTalesTutorial() => Delay = -1;

    protected override void SendMessage() => TalesManager.Events.RequestTalesTutorialEvent.Broadcast(TutorialId);
}
