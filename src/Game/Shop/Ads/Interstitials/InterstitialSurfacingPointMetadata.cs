using Game;

namespace SharedCore;

/// <summary>The rules of one place where interstitials come. It keeps its flow running until it is disposed of.</summary>
public sealed class InterstitialSurfacingPointMetadata : IDisposable
{
    private readonly string _configPath;
    private readonly PacingFlow _flowIsDue;

    public InterstitialSurfacingPointMetadata(string configPath)
    {
        _configPath = configPath;
        _flowIsDue = new PacingFlow(
            configPath + ".interstitial_due", "ShowInterstitialAd", nameof(IsDueToShow), text => Log.Error($"[InterstitialSurfacingPointMetadata] {text}: {configPath}"));
        UpdateFlow();
        ApiManager.OnConfigUpdated.AddListener(UpdateFlow);
    }

    public bool Enabled => KZConfig.TryGetBool(_configPath + ".enabled", out var isEnabled) && isEnabled;

    public int LevelUnlock => KZConfig.TryGetInt(_configPath + ".level_unlock", out var level) ? level : 0;

    public bool IsDueToShow => _flowIsDue.Holds;

    public void UpdateFlow() => _flowIsDue.Activate(nameof(UpdateFlow), "IsDue");

    public void Dispose() => ApiManager.OnConfigUpdated.RemoveListener(UpdateFlow);
}
