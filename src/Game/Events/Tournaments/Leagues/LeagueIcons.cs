namespace Game;

/// <summary>On a row of the list: the league into which its player would move now, and whether that is up or down.</summary>
public sealed class LeagueIcons : Component
{
    public Image? LeagueIconImage;
    public Image? LeagueIconPromote;
    public Image? LeagueIconDemote;

    public void InjectLeagueIcon(Sprite? sprite, bool activ)
    {
        if (LeagueIconImage == null)
            return;
        if (activ && sprite != null)
            LeagueIconImage.Sprite = sprite;
        LeagueIconImage.SceneObject.Active = activ;
    }

    public void SetActivePromoteDemote(bool promote, bool activ)
    {
        LeagueIconPromote.SetActive(activ && promote);
        LeagueIconDemote.SetActive(activ && !promote);
    }
}
