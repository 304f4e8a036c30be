namespace Game;

/// <summary>What live events have to show between a win and its dialog.</summary>
public partial class FieldAssistant
{
    public List<ILevelEndTask> LevelEndDialogTasks = [];

    /// <summary>Runs the tasks one after the other. Whether a task is needed is checked just before it would run.</summary>
    public IEnumerator<Wait> DoLevelEndBehaviours()
    {
        foreach (var task in LevelEndDialogTasks.OrderBy(task => task.Priority))
        {
            if (task.IsNeedToRunTask())
                yield return Wait.For(task.Run());
        }
    }
}

/// <summary>One thing that happens after a win, such as collected charms that fly to their event.</summary>
public abstract class ILevelEndTask : DataAsset
{
    /// <summary>Lower ones come first, equal ones in the order of their list.</summary>
    public int Priority;

    public abstract bool IsNeedToRunTask();

    public abstract IEnumerator<Wait> Run();
}
