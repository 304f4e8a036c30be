namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>The player's profile: as the game has it now, or as it was saved last.</summary>
public sealed class PlayerProfileTab : MonitoringTab
{
    private readonly Button showProfileOnDiskButton;
    private bool showProfileOnDisk;

    public PlayerProfileTab(RectTransform root, SceneObjectsPool pool, Button showProfileOnDiskButton)
        : base(root, pool)
    {
        this.showProfileOnDiskButton = showProfileOnDiskButton;
        showProfileOnDiskButton.OnClick.AddListener(() =>
        {
            showProfileOnDisk = !showProfileOnDisk;
            Reopen();
        });
    }

    public override void Open()
    {
        var profile = showProfileOnDisk ? KZMonitoring.GetLocalPlayerProfile() : KZApi.PlayerProfile;
        showProfileOnDiskButton.GetComponentInChildren<Text>(includeInactive: true)!.Value = showProfileOnDisk ? "Show runtime profile" : "Show profile on disk";
        if (profile == null)
            CreateText("Null reference!");
        else
            new PlayerProfileNode(profile).Chields.ToList().ForEach(node => Show(node));
        Root.SceneObject.Active = true;
    }

    private PlayerProfileNodeView Show(ITreeNode node)
    {
        var row = Spawn<PlayerProfileNodeView>();
        row.Setup(node, Show);
        return row;
    }
}

public sealed class PlayerProfileNodeView : TreeNodeView;
