using Vandrel.KZ.Bundles.Downloader;
using static Game.TalesManager;

namespace Game;

/// <content>
/// Brings the scenes of a tale here. The player may close the popup meanwhile, or look at another tale: the book shows how far it
/// is.
/// </content>
public sealed partial class TalePreviewPopup
{
    [Required]
    public SceneObject ProgressBarContainer;

    /// <summary>Its amount is the progress.</summary>
    [Required]
    public Image ProgressBar;

    [Required]
    public Text ProgressWords;

    public float ProgressBarUpdateSeconds = 0.1f;

    private Routine? downloadRoutine;
    private bool _pendingDownloadEvent;

    /// <summary>The last one that was begun. The books show only that.</summary>
    public static int? CurrentlyDownloadingTale { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public static float DownloadProgress { get; private set; }

    [Operation] public void StartDownload()
    {
        var taleId = _currentlySelectedTaleId;
        UIAssistant.main.DoBackendReachabilityPagesFlow(
            _ => Download(taleId),
            () => Log.Warning($"No connection to download tale {taleId}"),
            isShowConnectionPopup: true, isCheckForFacebook: false, signInSource: -1);
    }

    public void SendTaleDownloadStartedEvent(int taleId)
    {
        _pendingDownloadEvent = true;
        Report(taleId, EventActionType.Start);
    }

    public void SendTaleDownloadFinishedEvent(int taleId)
    {
        if (_pendingDownloadEvent)
            Report(taleId, EventActionType.End);
        _pendingDownloadEvent = false;
    }

    private static void Report(int taleId, EventActionType action) =>
        AnalyticsAssistant.Instance.RegisterEventMonitor<TaleDownloadMonitor>(new TaleDownloadEventArgs(taleId, action));

    private void Download(int taleId)
    {
        if (Tales.LoadTaleAssetBundleFromKz(taleId, out var isBuiltIn, errorAsWarning: false) is { } status)
        {
            if (status.Status != DownloadStatus.Ready)
                SendTaleDownloadStartedEvent(taleId);
            Watch(taleId, status);
            OnTaleBookStateUpdated.Broadcast();
        }
        else if (isBuiltIn)
        {
            UpdatePopupState();
        }
        else
        {
            Log.Error($"No KZBinaryStatus returned for downloading tale id: {taleId}");
        }
    }

    /// <summary>One that was begun before the game was closed goes on by itself, and is found here.</summary>
    private void FollowDownload(KZBinaryStatus status)
    {
        if (CurrentlyDownloadingTale != _currentlySelectedTaleId)
            Watch(_currentlySelectedTaleId, status);
        ShowDownloadInProgress();
    }

    private void Watch(int taleId, KZBinaryStatus status)
    {
        downloadRoutine?.Stop();
        (CurrentlyDownloadingTale, DownloadProgress) = (taleId, 0);
        downloadRoutine = Tales.StartRoutine(UpdateDownloadProgress(taleId, status));
    }

    private IEnumerator<Wait> UpdateDownloadProgress(int taleId, KZBinaryStatus status)
    {
        ProgressBar.Amount = 0;
        if (taleId == _currentlySelectedTaleId)
            ShowDownloadInProgress();
        EngineLog.Info($"Tale {taleId} asset bundle downloading...");
        try
        {
            while (status.Status == DownloadStatus.DownloadInProgress)
            {
                DownloadProgress = status.ReadyBytes / (float)Math.Max(status.TotalBytes, 1);
                if (taleId == _currentlySelectedTaleId)
                    (ProgressBar.Amount, ProgressWords.Key) = (DownloadProgress, KZApi.IsOnline ? "tales.downloading" : "tales.downloading.offline");
                yield return Wait.Seconds(ProgressBarUpdateSeconds);
            }
        }
        finally
        {
            CurrentlyDownloadingTale = null;
        }

        if (status.Status == DownloadStatus.Ready)
        {
            DownloadProgress = 1;
            MarkTaleDownloaded(taleId);
            EngineLog.Info($"Tale {taleId} asset bundle download finished");
            SendTaleDownloadFinishedEvent(taleId);
        }

        UpdatePopupState();
        yield return Wait.Frame;
        OnTaleBookStateUpdated.Broadcast();
    }
}
