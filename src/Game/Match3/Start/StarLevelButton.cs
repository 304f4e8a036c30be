namespace Game;

/// <summary>
/// Begins the level, if the player has a life for it. Features may take the start over: they are asked first, and answer
/// with what is to happen instead.
/// </summary>
public class StarLevelButton : Component
{
    private StartLevelDialog? parentStartLevelDialog;
    private Action? startLevelLoadingVetoAction;

    [Operation] public void OnClick()
    {
        // The way out of the map may take a while, in which an impatient player presses again.
        if (UIAssistant.animationCount > 0 || (GameFlowAssistant.HasInstance() && GameFlowAssistant.Instance.TransitionInProgress))
            return;
        if (ApiManager.Instance.Lives < 1)
        {
            UIAssistant.main.ShowDialog("GetLivesDialog");
            return;
        }

        // The dialog must not go while the level comes.
        if (parentStartLevelDialog != null)
            parentStartLevelDialog.ButtonX.Interactable = false;
        StartLevel();
    }

    protected virtual void StartLevel()
    {
        MessengerEvents.GameFlow.OnLeveLoadVetosResponce_Action.AddListener(OnLevelLoadVetosResponce);
        MessengerEvents.GameFlow.RequestForLevelLoadVetos.Broadcast();
        MessengerEvents.GameFlow.OnLeveLoadVetosResponce_Action.RemoveListener(OnLevelLoadVetosResponce);

        var instead = startLevelLoadingVetoAction;
        startLevelLoadingVetoAction = null;
        if (instead != null)
            instead();
        else
            RequestLevel();
    }

    protected override void OnCreated() => parentStartLevelDialog = GetComponentInParent<StartLevelDialog>(includeInactive: true);

    private void RequestLevel()
    {
        MessengerEvents.GameFlowAssistant.OnTransitionFailed.AddListener(OnTransitionFailed);
        MessengerEvents.GameFlow.OnLevelLoadRequest.Broadcast();
        MessengerEvents.GameFlowAssistant.OnTransitionFailed.RemoveListener(OnTransitionFailed);
    }

    /// <summary>No level comes, so the player must be able to leave the dialog.</summary>
    private void OnTransitionFailed()
    {
        Log.Error("[FSM][StarLevelButton] OnTransition to OnLevelLoadRequest failed");
        if (parentStartLevelDialog != null)
            parentStartLevelDialog.ButtonX.Interactable = true;
    }

    private void OnLevelLoadVetosResponce(Action action) => startLevelLoadingVetoAction = action;
}
