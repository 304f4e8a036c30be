namespace Game;

/// <summary>What the royal tournament's region is made of when its event brings nothing of its own.</summary>
public sealed partial class RegionManager
{
    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentRegion;

    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentDockedUIButtonPrefab;

    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentDockedUIBackButtonPrefab;

    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentLevelButtonPrefab;

    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentBannerPrefab;

    [Content]
    private AssetByGuidBundleReference? _defaultRoyalTournamentGameplayBackground;

    public AssetByGuidBundleReference? GetRoyalTournamentAssetBundle() => _defaultRoyalTournamentRegion;

    public AssetByGuidBundleReference? GetRoyalTournamentDockedUIButtonAssetBundle() => _defaultRoyalTournamentDockedUIButtonPrefab;

    public AssetByGuidBundleReference? GetRoyalTournamentUIBackButtonAssetBundle() => _defaultRoyalTournamentDockedUIBackButtonPrefab;

    public AssetByGuidBundleReference? GetRoyalTournamentLevelButtonAssetBundle() => _defaultRoyalTournamentLevelButtonPrefab;

    public AssetByGuidBundleReference? GetRoyalTournamentBannerAssetBundle() => _defaultRoyalTournamentBannerPrefab;

    public AssetByGuidBundleReference? GetRoyalTournamentGameplayBackground() => _defaultRoyalTournamentGameplayBackground;
}
