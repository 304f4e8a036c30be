namespace Game;

/// <summary>The page that says how the wheel works.</summary>
public partial class PrizeWheelDialog
{
    /// <summary>Broadcast by the page when the player taps it.</summary>
    [Identity(typeof(EventKey))]
    public string OnInfoScreenClickMsg = "PrizeWheel.OnInfoScreenClickMsg";

    [Required]
    private SceneObject _infoScreenPrefab;

    [Content]
    private string _infoScreenOutroAnimName = "PrizeWheel_HowToOutro";

    private SceneObject? _infoScreenObject;

    [Operation]
    public void ShowInfoScreen()
    {
        if (!IsIdle)
            return;
        if (_infoScreenObject == null)
        {
            AnalyticsAssistant.Instance.RegisterEventMonitor<FeatureEngageEventMonitor>(new FeatureEngageEventArgs("Prize Wheel Instructions"));
            _infoScreenObject = Instantiate(_infoScreenPrefab, Transform);
        }

        _infoScreenObject.Active = true;
    }

    private void OnInfoScreenClick()
    {
        if (_infoScreenObject != null)
            StartRoutine(CloseInfoScreen(_infoScreenObject));
    }

    private IEnumerator<Wait> CloseInfoScreen(SceneObject page)
    {
        if (page.GetComponent<ClipPlayer>() is ClipPlayer player && player.Play(_infoScreenOutroAnimName))
            yield return Wait.For(player.WaitForAnimation());
        page.Active = false;
    }
}
