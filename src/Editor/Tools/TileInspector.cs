using Game;

namespace Match3Editor;

/// <summary>Lists all that lies on a tile, from the lowest layer up.</summary>
public sealed class TileInspector : Popup<TileInspector>
{
    [Required] public SceneObject linePrefab;

    private Tile? inspected;

    public void Inspect(Tile tile)
    {
        inspected = tile;
        Transform.KillChildrenImmediately();
        foreach (var (layer, code) in tile.layers.OrderBy(entry => tile.parentLevel.GetLayerSortingIndex(entry.layer)))
        {
            if (ItemAssistant.Instance.GetItemByCode(code, tile.parentLevel.type) is not { } item)
                continue;
            var line = Instantiate(linePrefab, Transform);
            line.Name = layer;
            line.Child<Text>("Text").Value = code;
            item.ShowIn(line.Transform.Find("Image")!);
        }

        ShowInspectPanel();
    }

    public void ShowInspectPanel()
    {
        if (ToolboxAssistant.Instance.activeTool != Tool.Select || inspected == null || inspected.tileGameObject == null || Transform.ChildCount == 0)
            return;
        Transform.Position = inspected.tileGameObject.Transform.Position;
        SceneObject.Active = true;
        Layout.RebuildNow(RectTransform);
        EditorAssistant.Instance.KeepInside(RectTransform);
    }

    public void HideInspectPanel() => Hide();
}
