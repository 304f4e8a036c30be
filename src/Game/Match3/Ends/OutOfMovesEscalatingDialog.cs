namespace Game;

/// <summary>
/// More moves, for a player who has more to lose than a life: whoever declines them is told what that costs, and asked once
/// more. Shown with <c>true</c> it only asks, for a player who quits with moves left.
/// </summary>
public sealed class OutOfMovesEscalatingDialog : DialogPanel
{
    [Required]
    private Text title;

    [Required]
    private Text PriceText;

    [Required]
    private Button PlayOnButtonParent;

    /// <summary>Takes the place of the price when there is a video.</summary>
    [Required]
    private Button RewardVideoButtonParent;

    [Required]
    private Text RvButtonIconText;

    /// <summary>Takes the place of both when moves are left.</summary>
    [Required]
    private Button stayButton;

    [Required]
    private DialogButton CloseButton;

    /// <summary>What is shown with the offer, and what with the warning.</summary>
    [Required]
    private List<SceneObject> offerLook = [];

    [Required]
    private List<SceneObject> areYouSureLook = [];

    /// <summary>Without it the warning is left to the dialog that lists all losses.</summary>
    [Content]
    private bool _usesAYS = true;

    private bool _openToAYS;

    /// <summary>For those who want to know what has led to a purchase.</summary>
    public static bool AreYouSureWasShown { get; private set; }

    public override void ShowScreen(object?[] input)
    {
        base.ShowScreen(input);
        var offer = OutOfMovesAssistant.Instance;
        offer.CalculateExtraMovesCost(SessionAssistant.main.AttemptsOnLevel);
        PriceText.Value = offer.CurrentExtraMovesCost.ToString(CultureInfo.InvariantCulture);

        // On the way back from the shop it is shown without any input.
        _openToAYS = input is [true, ..] || SessionAssistant.main.movesCount > 0;
    }

    public void OnPlayOn()
    {
        if (SessionAssistant.main.movesCount > 0)
        {
            SessionAssistant.main.Continue();
            return;
        }

        ControlAssistant.BackTimeOut = 1;
        OutOfMovesAssistant.Instance.TryToBuyCurrentTier(ReportDeclinedVideo);
    }

    /// <summary>If the video has gone since it was offered, the price takes its place again.</summary>
    public void OnRvButtonPressed()
    {
        SetPlayOnButtons();
        OutOfMovesRvAssistant.WatchAdForReward();
    }

    public void OnGiveUp()
    {
        if (AreYouSureWasShown)
        {
            OnClose();
        }
        else if (_usesAYS)
        {
            SetDialogState(isAsking: true);
            Anim.Play("ask-again");
        }
        else
        {
            ChallengeAreYouSureDialog.ShowAllAreYouSureIfPossible(OnClose);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!_openToAYS)
            OutOfMovesDialog.PlaySound();
        this.Hear(TessaryStoreAssistant.OnPurchaseSuccess, SetPlayOnButtons);

        // With moves left, the back key means to go on playing.
        CloseButton.TriggerableByBackButton = !_openToAYS;
        SetDialogState(isAsking: _openToAYS);
        SetPlayOnButtons();
    }

    private void OnClose()
    {
        ReportDeclinedVideo();
        SessionAssistant.main.Quit(showPreviousDialog: false);
    }

    private void SetDialogState(bool isAsking)
    {
        AreYouSureWasShown = isAsking;
        title.Key = isAsking ? "quit.title" : "ends.noMoves";
        offerLook.ForEach(part => part.Active = !isAsking);
        areYouSureLook.ForEach(part => part.Active = isAsking);
    }

    private void SetPlayOnButtons()
    {
        PrimaryButton = _openToAYS ? stayButton : OutOfMovesRvAssistant.IsAdAvailable() ? RewardVideoButtonParent : PlayOnButtonParent;
        foreach (var button in (Button[])[stayButton, RewardVideoButtonParent, PlayOnButtonParent])
            button.SceneObject.Active = button == PrimaryButton;
        RvButtonIconText.Value = "+" + OutOfMovesRvAssistant.GetReward().Amount;
    }

    private void ReportDeclinedVideo()
    {
        if (RewardVideoButtonParent.SceneObject.ActiveInHierarchy)
            OutOfMovesRvAssistant.ReportDeclined();
    }
}
