using Game;

namespace SharedCore;

/// <summary>The rules for interstitials at one surfacing point. Activates their flow, and does so again after each new configuration.</summary>
public sealed class InterstitialSurfacingPointMetadata : IDisposable
{
    private readonly FeatureSwitch feature;
    private readonly PacingFlow _flowIsDue;

    public InterstitialSurfacingPointMetadata(string configPath)
    {
        feature = new FeatureSwitch(configPath);
        _flowIsDue = new PacingFlow(
            configPath + ".interstitial_due", "ShowInterstitialAd", nameof(IsDueToShow), text => Log.Error($"[InterstitialSurfacingPointMetadata] {text}: {configPath}"));
        UpdateFlow();
        ApiManager.OnConfigUpdated.AddListener(UpdateFlow);
    }

    public bool Enabled => feature.IsOn;

    public int LevelUnlock => feature.UnlockLevel;

    public bool IsDueToShow => _flowIsDue.Holds;

    public void UpdateFlow() => _flowIsDue.Activate(nameof(UpdateFlow), "IsDue");

    public void Dispose() => ApiManager.OnConfigUpdated.RemoveListener(UpdateFlow);
}
