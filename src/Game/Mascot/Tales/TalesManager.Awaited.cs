namespace Game;

/// <content>The places of the stage and of the hub. Whoever builds one of these takes its line away.</content>
public sealed partial class TalesManager
{
    public Transform SceneUI => Transform;

    private static IEnumerator<Wait> LoadCurrentCutscene()
    {
        yield break;
    }

    private static bool IsTaleAssetReady(int taleId, bool errorAsWarning) => taleId >= 0;

    private void UnloadAllTalesData(bool requestBundleUnload, Action? onComplete) => UnloadCurrentCutscene(requestBundleUnload, onComplete);

    private void UnloadCurrentCutscene(bool requestUnloadBundle, Action? onComplete)
    {
        if (_currentTalesCutsceneController != null)
            Destroy(_currentTalesCutsceneController.SceneObject);
        _currentTalesCutsceneController = null;
        onComplete?.Invoke();
    }

    private void LoadAllCutsceneData() { }

    private void LoadTaleBundleInitializersFromKz() { }

    private void ReactToChapterDataAssetAvailable(AssetByGuidBundleReference assetRef) { }

    private void ShowTalesUI() => _waitingForTaskInput = true;

    private void HideTalesUI() => _waitingForTaskInput = false;

    private void OnDisableTalesTaskUI() { }

    private void ReactToTutorialRequest(int id) { }

    private void OnTalesButtonBookClicked(int taleId) { }

    private void OnBottomBarTalesHubButtonPressed() { }

    private void UpdateActiveTaleBundle() { }

    private void MarkTaleDownloaded(int taleId) { }

    private void ReactToBundleKzUnloaded(string bundleName) { }
}
