namespace Game;

/// <summary>Introduces one booster, and says how many of it the player has.</summary>
public sealed class BoostRewardDialog : DialogPanel
{
    [Content]
    private Boost.Type boost;

    [Required]
    private BoostCard card;

    protected override void OnCreated()
    {
        base.OnCreated();
        card.Show(Boost.GetID(boost), static description => description.about);
        BoosterButton.ShowStock(this, Boost.GetID(boost));
    }
}
