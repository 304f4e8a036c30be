namespace Vandrel.KZ.Tools;

/// <summary>Hands a provider's rows to the engine's list.</summary>
public sealed class InfiniteScroll(IInfiniteScrollDataProvider provider, InfiniteScrollItemView itemView) : IListSource
{
    public IInfiniteScrollDataProvider DataProvider => provider;

    int IListSource.RowCount => provider.Items.Count;

    float IListSource.SizeOf(int row) => provider.Items[row].GetHeight();

    Component IListSource.Show(int row, RecyclingList list)
    {
        var frame = list.Take(itemView);
        if (frame.DataItem is { } before)
            provider.Release(before);
        frame.ApplyContent(provider.RequestItemByIndex(row));
        return frame;
    }
}
