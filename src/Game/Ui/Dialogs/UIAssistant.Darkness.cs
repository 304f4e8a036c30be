namespace Game;

/// <summary>Several dialogs may lie over each other, but it gets dark only once.</summary>
public partial class UIAssistant
{
    /// <summary>The newest comes last.</summary>
    private readonly List<BackgroundDarkener> _backgroundBlockers = [];

    public void RegisterBackgroundBlocker(BackgroundDarkener darkener) => _backgroundBlockers.Add(darkener);

    public void RemoveBackgroundBlocker(BackgroundDarkener darkener) => _backgroundBlockers.Remove(darkener);

    /// <summary>Of all that are still wanted.</summary>
    public bool IsNewest(BackgroundDarkener darkener) => FindNewest() == darkener;

    /// <summary>A dialog lies over this panel.</summary>
    public bool IsCovered(DialogPanel panel)
    {
        var newest = FindNewest();
        if (newest == null || newest.Panel == panel)
            return false;
        var (above, below) = (newest.Panel!.Transform, panel.Transform);
        return above.Parent != below.Parent || above.SiblingIndex > below.SiblingIndex;
    }

    private BackgroundDarkener? FindNewest() => _backgroundBlockers.FindLast(static candidate => candidate.IsWanted);
}
