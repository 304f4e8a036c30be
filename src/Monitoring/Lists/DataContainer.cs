namespace Vandrel.KZ.Tools;

/// <summary>What one row of a long list is about. The row itself comes and goes as the list is scrolled.</summary>
/// <param name="parent">The row below which it stands.</param>
/// <param name="shift">How far it is moved to the right.</param>
public abstract class DataContainer(BaseInfiniteScrollDataProvider provider, DataContainer? parent, float shift) : IContentData
{
    public int Index { get; internal set; }

    public DataContainer? Parent => parent;

    public float Shift => shift;

    protected BaseInfiniteScrollDataProvider Provider => provider;

    public virtual float GetHeight() => provider.ItemConfigData.ItemHeight;

    public abstract IItem CreateScrollDataItem();
}

/// <summary>A row that can be opened. What stands below it is looked up when that happens.</summary>
public abstract class BaseTreeDataContainer(BaseInfiniteScrollDataProvider provider, DataContainer? parent, float shift, string text = "")
    : DataContainer(provider, parent, shift)
{
    public bool IsOpened { get; internal set; }

    public string Text { get; } = text;

    public IReadOnlyList<DataContainer> Children { get; private set; } = [];

    protected float ChildShift => Shift + Provider.InfScrollView.TreeSubElementShift;

    public IReadOnlyList<DataContainer> AddChildren() => Children = [.. FindChildren()];

    protected abstract IEnumerable<DataContainer> FindChildren();

    protected void OnTreeNodeClick(ITreeItem item, bool flag)
    {
        if (flag)
            Provider.OpenTreeNode(item);
        else
            Provider.CloseTreeNode(item);
    }
}
