namespace Vandrel.KZ.Tools;

/// <summary>Where a row of a long list stands.</summary>
public interface IContentData
{
    int Index { get; }
}

/// <summary>A row of a long list, as long as it is seen.</summary>
public interface IItem
{
    int FontSize { get; set; }

    /// <summary>Of the row with all that stands below its first line. Only that line's height is set.</summary>
    float Height { get; set; }

    SceneObject Content { get; }

    RectTransform ContentRect { get; }

    /// <summary>What it shows.</summary>
    IContentData? Model { get; }

    void Initialize(DataContainer container);
}

/// <summary>A row with others below it.</summary>
public interface ITreeItem : IItem
{
    bool IsOpened { get; }
}

/// <summary>Knows the rows of an <see cref="InfiniteScrollView"/>.</summary>
public interface IInfiniteScrollDataProvider
{
    IReadOnlyList<DataContainer> Items { get; }

    /// <summary>Null when there is no such row.</summary>
    IItem? RequestItemByIndex(int index);

    /// <summary>It is not seen any more.</summary>
    void Release(IItem item);
}
