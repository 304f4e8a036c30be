namespace Game;

/// <summary>Names the league in which a tournament is played.</summary>
public sealed class LeagueRibbonScript : Component
{
    [Required]
    public Text leagueText;

    [Required]
    public Image leagueIcon;

    private int? _cachedLeagueId;

    public void SetCachedLeagueId(int id) => _cachedLeagueId = id;

    public void UpdateStatus()
    {
        if (_cachedLeagueId is not int id || !LeaguesAssistant.HasInstance())
            return;
        if (LeaguesAssistant.Instance.GetLeagueInfo(id) is not { } league)
        {
            Log.Error("Can't find league info: " + id);
            return;
        }

        leagueText.Value = Texts.Show(league.NameLocalizationKey);
        leagueIcon.Sprite = league.Icon;
    }

    protected override void OnEnabled() => UpdateStatus();
}
