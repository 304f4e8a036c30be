namespace Game;

/// <summary>
/// A win is recorded after its fireworks, which still bring points. Until then it is owed: whoever is killed meanwhile finds the
/// level won at the next start, with the life that it cost.
/// </summary>
public sealed partial class ApiManager
{
    public void OweWin(UserData.Win win)
    {
        UserData.UnrecordedWin = win;
        SaveLocal();
    }

    /// <summary>All else is recorded: the life that the level cost comes back.</summary>
    public void SettleWin()
    {
        UserData.UnrecordedWin = null;
        GainLife(1);
        SaveLocal();
    }

    private void SettleWinOfLastRun()
    {
        if (UserData.UnrecordedWin is not { } win)
            return;
        if (win is { Level: > 0, EventId: { } path })
        {
            UserData.SetEventScore(path, win.Level, win.Score, win.Stars);
            SetLTLECurrentLevel(path, win.NewestLevel);
        }
        else if (win.Level > 0)
        {
            UserData.SetScore(win.Level, win.Score, win.Stars);
            CurrentLevel = win.NewestLevel;
        }

        SettleWin();
    }
}
