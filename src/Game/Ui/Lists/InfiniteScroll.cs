using Vandrel.KZ.Example;

namespace Vandrel.KZ.Leaderboards;

/// <summary>A list of rows of one kind, of which only those exist that are seen. Its owner fills each as it comes into view.</summary>
public abstract partial class InfiniteScroll<T> : Component, IListSource where T : Component
{
    [Required]
    public RecyclingList List;

    [Required]
    public T template;

    private int itemsCount;

    public event Action<int, T>? FillItem;

    int IListSource.RowCount => itemsCount;

    /// <param name="startIndex">Stands at the top, as far as the end of the list allows.</param>
    /// <param name="topExpandingIsAvailable">There is more above the first row than is known yet.</param>
    /// <param name="botExpandingIsAvailable">The same below the last.</param>
    public virtual void InitData(int count, int startIndex, bool topExpandingIsAvailable = false, bool botExpandingIsAvailable = false)
    {
        itemsCount = count;
        top = new(topExpandingIsAvailable);
        bottom = new(botExpandingIsAvailable);
        List.Source = this;
        List.JumpTo(startIndex);
    }

    public void Clear() => InitData(0, 0);

    float IListSource.SizeOf(int row) => HeightOf(row);

    Component IListSource.Show(int row, RecyclingList list)
    {
        var view = list.Take(template);
        FillItem?.Invoke(row, view);
        return view;
    }

    protected virtual float HeightOf(int row) => template.RectTransform.SizeDelta.Y;
}
