using Engine;

namespace Game;

/// <summary>Lends the player one of each start-up booster in its scene: no shop has them.</summary>
public sealed class BoosterGallery : Component
{
    protected override void OnStarted()
    {
        foreach (var button in Find.All<SUBoosterButton>())
            ApiManager.SetItemQuantity(button.boosterItemId, 1);
    }
}
