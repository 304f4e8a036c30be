namespace Game;

/// <summary>For dialogs that offer a level of an event from a screen that belongs to another progression.</summary>
public sealed class StartLevelButtonWithProgressionSet : StarLevelButton
{
    public bool IsSetProgression = true;

    public ProgressionType ProgressionType;

    protected override void StartLevel()
    {
        if (IsSetProgression)
            Level.CurrentProgressionType = ProgressionType;
        base.StartLevel();
    }
}
