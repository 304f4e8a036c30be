namespace Game;

/// <summary>What the level asks for and how much of it there is, on a screen beside the level.</summary>
public class TargetArea : Component
{
    /// <summary>As many as a level can have targets; the others stay hidden.</summary>
    [Content]
    protected List<TargetHolder> targetHolders = [];

    /// <summary>Before a level nothing is collected yet.</summary>
    [Content]
    private bool onlyGoals;

    /// <summary>In the order of the holders.</summary>
    protected List<CollectionTargetData> targets { get; private set; } = [];

    protected override void OnEnabled()
    {
        targets = LevelProfile.Main == null ? [] : LevelProfile.Main.GetCollectionTargets();
        for (var i = 0; i < targetHolders.Count; i++)
        {
            targetHolders[i].SceneObject.Active = i < targets.Count;
            if (i >= targets.Count)
                continue;
            if (onlyGoals)
                targetHolders[i].ShowGoal(targets[i]);
            else
                targetHolders[i].Show(targets[i], SessionAssistant.main.GetCollectionCount(targets[i].type));
        }
    }
}
