using System.Globalization;
using Engine;

namespace Game;

/// <summary>Says in the tournament's region how far the player has come on the main path.</summary>
public sealed class RoyalTournamentLevelButtonUI : Component
{
    [Content]
    private ProgressionType _mapType = ProgressionType.RoyalTournament;

    /// <summary>Does nothing: levels of the main path are played on its own map.</summary>
    [Content]
    private Button? _levelButton;

    [Required]
    private Text _levelLabel;

    private string _locDefaultText = "";
    private string _locLevelNum = "";

    public void UpdateUI() => UpdateLevelButton();

    public void OnLevelButtonClicked()
    {
    }

    public void OnRegionCompletedClicked() => MessengerEvents.MainMapState.OnMapStateRequest.Broadcast();

    protected override void OnCreated() => RegionManager.UpdateRegionUiEvent.AddListener(UpdateLevelButton);

    protected override void OnEnabled()
    {
        if (Level.ActiveEventForProgression(_mapType) == null)
            Log.Error("Cant find active RoyalTournament event");
        if (_levelButton != null)
        {
            _levelButton.OnClick.RemoveAllListeners();
            _levelButton.OnClick.AddListener(OnLevelButtonClicked);
        }

        if (_levelLabel.Key.Length > 0)
            ReadTemplate(Texts.Get(_levelLabel.Key));
        UpdateLevelButton();
    }

    protected override void OnDestroyed() => RegionManager.UpdateRegionUiEvent.RemoveListener(UpdateLevelButton);

    private void ReadTemplate(string template)
    {
        var (start, end) = (template.IndexOf('{'), template.IndexOf('}'));
        (_locDefaultText, _locLevelNum) = (template, start >= 0 && end > start ? template[start..(end + 1)] : "");
    }

    private void UpdateLevelButton()
    {
        var level = ApiManager.Instance.CurrentLevel.ToString(CultureInfo.InvariantCulture);
        _levelLabel.Value = _locLevelNum.Length > 0 ? _locDefaultText.Replace(_locLevelNum, level) : level;
        _levelLabel.SceneObject.Active = true;
    }
}
