using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>The bracelet's button, with the charm that it asks for now and how many of them the player has.</summary>
public sealed class CharmBraceletButton : ChallengeEventMapButton
{
    /// <summary>Counts what the level being played has brought instead.</summary>
    public bool ShowAdded;

    public List<CharmIcon> CharmIcons =
        ChallengeEventAssistant.Charms.ConvertAll(static charm => new CharmIcon { target = charm });

    public Image? charmIcon;
    public Text? label;

    public static Sprite? GetIconForCurrentInterval(List<CharmIcon> charmIcons)
    {
        if (LimitedTimeEventAssistant.GetEvent(EventType.CharmBracelet) is CharmBraceletEvent bracelet)
            return charmIcons.Find(charm => charm.target == bracelet.CurrentCharmKey)?.icon;
        Log.Error("activeEvent == null");
        return null;
    }

    public override void SetButton()
    {
        // So that one which stays is woken, and looks again.
        SceneObject.Active = false;
        base.SetButton();
    }

    public void UpdateIconAndText()
    {
        if (LimitedTimeEventAssistant.GetEvent(EventType) is not ChallengeEvent challenge)
            Log.Error("activeEvent == null");

        // Over, but still on the map when the player comes back to that: it has no charm any more, and goes in a moment.
        else if (challenge.IsPendingActiveEvent && ShowCharm() && label != null)
            label.Value = ShowAdded ? $"x{SessionAssistant.TemporaryCharmCollectionCount}" : $"{challenge.CollectedInInterval}/{challenge.CurrentIntervalSize}";
    }

    protected override void OnEnabled()
    {
        UpdateIconAndText();
        this.Hear(CharmBraceletChallengeDialog.UpdatedEvent, UpdateIconAndText);
        this.Hear(ChallengeEventAssistant.CharmBraceletStartedEvent, UpdateIconAndText);
    }

    /// <summary>False for a charm without a picture, whose number must not stand beside the old one.</summary>
    private bool ShowCharm()
    {
        if (charmIcon == null)
        {
            Log.Error("charmIcon == null");
            return true;
        }

        var picture = GetIconForCurrentInterval(CharmIcons);
        if (picture == null)
            Log.Error("Sprite for current interval is null");
        else
            charmIcon.Sprite = picture;
        return picture != null;
    }

    public sealed class CharmIcon
    {
        public string target = "";
        public Sprite? icon;
    }
}
