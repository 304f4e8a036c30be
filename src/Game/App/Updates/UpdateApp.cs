namespace Game;

/// <summary>A newer version of the game is there.</summary>
public sealed class UpdateApp : DialogPanel
{
    public static readonly EventKey OnUpdateGameVersionDone = new("OnUpdateGameVersionDone");

    [Operation] public void updateApplication() => World.Current.Platform.OpenAddress(Glimmerhold.StorePage);

    [Operation] public void OnNotNow()
    {
        OnUpdateGameVersionDone.Broadcast();
        UIAssistant.main.HideCurrentPopup();
    }
}
