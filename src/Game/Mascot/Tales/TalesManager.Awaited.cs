namespace Game;

/// <content>The places of the stage and of the hub. Whoever builds one of these takes its line away.</content>
public sealed partial class TalesManager
{
    private static bool IsTaleAssetReady(int taleId, bool errorAsWarning) => taleId >= 0;

    private void OnTalesButtonBookClicked(int taleId) { }

    private void OnBottomBarTalesHubButtonPressed() { }

    private void UpdateActiveTaleBundle() { }

    private void MarkTaleDownloaded(int taleId) { }
}
