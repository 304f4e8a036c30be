namespace Match3Editor;

/// <summary>What a right click on a tile offers.</summary>
public sealed class ContextMenuAssistant : Popup<ContextMenuAssistant>
{
    [Runtime]
    public Tile? lastClickedTile;

    [Operation]
    public void Copy()
    {
        CopyPasteAssistant.Instance.Copy();
        HideContextMenu();
    }

    [Operation]
    public void Paste()
    {
        CopyPasteAssistant.Instance.Paste();
        HideContextMenu();
    }

    [Operation]
    public void InspectTile()
    {
        EditorAssistant.Instance.OpenInspectPanel();
        HideContextMenu();
    }

    public void HideContextMenu() => Hide();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        SceneObject.Child<Button>("Paste").Interactable = CopyPasteAssistant.Instance.HasTiles;
    }
}
