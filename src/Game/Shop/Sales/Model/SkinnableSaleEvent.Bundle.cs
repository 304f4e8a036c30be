namespace Game;

public sealed partial class SkinnableSaleAssistant
{
    // The bundle that brings a sale's screens and pictures.
    public partial class SkinnableSaleEvent
    {
        private const string BundleKey = "asset_bundle";

        private bool dependenciesLoaded;

        public GameEventBundleInitializer? BundleData { get; private set; }

        public bool UsesAssetBundle => TryGetNode(BundleKey, out _);

        public bool AssetBundleReady => KzEvent?.DependenciesLoaded ?? dependenciesLoaded;

        /// <summary>It has no bundle, or that is here.</summary>
        public bool HasItsLooks => !UsesAssetBundle || AssetBundleReady && BundleData != null;

        public void InitializeAssetBundle() =>
            InitializeAssetBundle(LoadAssetBundle, () => Log.Error("Could not InitializeAssetBundle skinnable sale event: " + SaleId));

        public void InitializeAssetBundle(Action<AssetBundle> onLoaded, Action onFailed)
        {
            var platform = RegionManager.GetAssetBundlePlatform();
            if (!UsesAssetBundle)
            {
                onFailed();
            }
            else if (KzEvent != null)
            {
                KzEvent.InitializeAssetBundle(onLoaded, onFailed);
            }
            else if (TryGetNode($"{BundleKey}.{platform}", out var node))
            {
                dependenciesLoaded = false;
                ContentAssistant.main!.LoadAndDownloadAssetBundleFromKz(node, "clientversion_7_assetbundle", Arrive, () => Fail("failed to load its asset bundle"));
            }
            else
            {
                Fail("is missing its asset bundle for " + platform);
            }

            void Arrive(AssetBundle bundle)
            {
                dependenciesLoaded = true;
                onLoaded(bundle);
            }

            void Fail(string reason)
            {
                Log.Error($"Sale {SaleId} {reason}");
                onFailed();
            }
        }

        public void LoadAssetBundle(AssetBundle bundle)
        {
            BundleData = ContentAssistant.main!.LoadResource<GameEventBundleInitializer>(bundle.Name, "BundleInitializer");
            if (BundleData == null)
            {
                Log.Error("LoadAssetBundle() 'bundleInitializer' is null, missing or can't load it, make sure its named BundleInitializer");
                return;
            }

            if (BundleData.AdditionalDataObject != null)
                NewSkinData = BundleData.AdditionalDataObject.GetMyGenericData() as SkinnableSaleData;
            if (BundleData.MainPrefab != null && BundleData.MainPrefab.GetComponent<SaleMapIconReference>() is SaleMapIconReference icon)
                (IconSprite, UseMapIconLabel) = (icon.MapIconSprite, icon.UseMapIconLabel);
            UpdateDeliveryClients();
            if (HasInstance())
                Instance.RefreshMapSoon();
        }
    }
}
