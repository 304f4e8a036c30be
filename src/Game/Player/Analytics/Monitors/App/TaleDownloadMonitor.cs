namespace Game;

public sealed record TaleDownloadEventArgs(int TaleId, EventActionType ActionType) : AnalyticsEventArgs;

/// <summary>The download of a tale starts or ends.</summary>
public sealed class TaleDownloadMonitor() : GlimmerholdEventMonitor<TaleDownloadEventArgs>(116, "TaleDownload")
{
    protected override void Describe() => ActionType = EventArgs.ActionType;
}
