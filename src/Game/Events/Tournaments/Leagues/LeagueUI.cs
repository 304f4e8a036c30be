namespace Game;

/// <summary>Shows either the list of leagues or a promotion.</summary>
public sealed class LeagueUI : Component
{
    public SceneObject? ObjectScrollAreaParent;
    public SceneObject? ObjectPromotionParent;

    [Runtime]
    public bool ModeRanks { get; private set; } = true;

    [Operation]
    public void Setup(bool rankMode)
    {
        ModeRanks = rankMode;
        ObjectScrollAreaParent.SetActive(rankMode);
        ObjectPromotionParent.SetActive(!rankMode);
    }

    protected override void OnStarted() => Setup(rankMode: true);
}
