namespace Quillmoor.Ui.Lists;

/// <summary>What a list shows: a row for each item.</summary>
public sealed record DataListOptions
{
    public IViewTemplate<DataListItemCtrl>? componentTemplate { get; init; }
    /// <summary>Stands after each row but the last; none for no separators.</summary>
    public IViewTemplate<BaseComponent>? seperatorTemplate { get; init; }
    /// <summary>The index of the last row that is shown; -1 for all.</summary>
    public int truncate { get; init; } = -1;
    public IReadOnlyList<object>? items { get; init; }
    /// <summary>Used instead of <see cref="items"/> when set.</summary>
    public IReadOnlyList<object>? itemsList { get; init; }
    /// <summary>Makes the rows one after the other, not all in one frame.</summary>
    public bool deffered { get; init; }
    /// <summary>
    /// For items that come and go while they are shown, and are never changed themselves: a new render touches only the rows
    /// of items that weren't there before, and the list has only the rows in sight from the first one on.
    /// </summary>
    public bool isLive { get; init; }
    /// <summary>Handed to every row.</summary>
    public object? extraParams { get; init; }

    internal IReadOnlyList<object> Rows => itemsList ?? items ?? [];

    internal DataListItemOptions OptionsFor(object item, int index) =>
        new() { item = item, index = index, totalCount = Rows.Count, extraParams = extraParams };
}
