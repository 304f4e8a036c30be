using Engine;

namespace Game;

/// <summary>Opens what comes before and after a level, without anybody having to play it.</summary>
public sealed class LevelDialogGallery : Component
{
    private const int Example = 8;

    public void Start()
    {
        ApiManager.UserData.SetStarCount(Example, 2);
        Level.LoadAndStartMainMapLevel(Example, retry: false);
    }

    public void Won()
    {
        Begin(completed: 4);
        var attempt = GameplayData.Instance;
        attempt.EarnedStarCount = 3;
        attempt.Score = 128450;
        attempt.IsRecord = true;
        UIAssistant.main.ShowDialog("EndLevelPassedDialog");
    }

    public void Lost()
    {
        Begin(completed: 2);
        UIAssistant.main.ShowDialog("EndLevelFailedDialog");
    }

    public void NoMoves()
    {
        Begin(completed: 3);
        ApiManager.CurrencyBalance = 1240;
        OutOfMovesAssistant.Instance.ShowOutOfMoves();
    }

    public void GiveUp()
    {
        var life = GetComponent<LifeAtRisk>()!;
        life.Enabled = true;
        ChallengeAreYouSureDialog.ShowAllAreYouSureIfPossible(UIAssistant.main.ShowPreviousDialog);
        life.Enabled = false;
    }

    protected override void OnEnabled()
    {
        MessengerEvents.SessionAssistant.SessionAssistantExitRequst.AddListener(UIAssistant.main.ShowPreviousDialog);
        UIAssistant.onShowDialog += LeaveLevel;
    }

    protected override void OnDisabled()
    {
        MessengerEvents.SessionAssistant.SessionAssistantExitRequst.RemoveListener(UIAssistant.main.ShowPreviousDialog);
        UIAssistant.onShowDialog -= LeaveLevel;
    }

    /// <summary>There is no board to go back to.</summary>
    private static void LeaveLevel(string dialog)
    {
        if (dialog == "Field")
            UIAssistant.main.HideDialog(dialog);
    }

    /// <summary>An attempt with so many targets completed, and the others nearly.</summary>
    private static void Begin(int completed)
    {
        Level.LoadMainMapLevel(Example);
        var session = SessionAssistant.main;
        session.Reset();
        foreach (var target in LevelProfile.Main!.GetCollectionTargets())
            session.IncrementCollectionCount(target.type, completed-- > 0 ? target.count : target.count * 3 / 4);
        GameplayData.Instance.SetLevelStartData(LevelProfile.Main);
        GameplayData.Instance.SetCurrentLevelStateData();
    }
}
