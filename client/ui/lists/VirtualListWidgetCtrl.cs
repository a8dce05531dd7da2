using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Ui.Lists;

public sealed record VirtualListWidgetOptions : WidgetItemOptions
{
    public IViewTemplate<DataListItemCtrl>? cellTemplate { get; init; }
    /// <summary>The width of each cell.</summary>
    public double cellViewSize { get; init; } = 100;
    /// <summary>An item for each cell.</summary>
    public IReadOnlyList<object> CellDataList { get; init; } = [];
    /// <summary>The cell that is chosen at first.</summary>
    public int snapIndex { get; init; }
}

/// <summary>
/// A strip of equal cells, of which only those in sight are there. One is chosen: it has the class "chosen" and comes to the
/// middle. The arrows lead on by a page.
/// </summary>
public sealed class VirtualListWidgetCtrl : WidgetItemCtrl<VirtualListWidgetOptions>
{
    const double SecondsToGlide = 0.5;

    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _prevButton = null!;

    readonly VirtualRows _cells = new(Orientation.Horizontal) { HorizontalAlignment = HorizontalAlignment.Center };
    int _chosen;

    int _CellsPerPage => Math.Max(1, (int)(_scroller.Viewport.Width / Options!.cellViewSize));

    /// <summary>Leads so many pages on, or back, from what is in sight.</summary>
    public void OnClickPagination(int pages)
    {
        var middle = (int)((_scroller.Offset.X + _scroller.Viewport.Width / 2) / Options!.cellViewSize);
        _Choose(middle + pages * _CellsPerPage, SecondsToGlide);
    }

    protected override void OnCreated()
    {
        _scroller.Content = _cells;
        _scroller.ScrollChanged += (_, _) =>
        {
            _prevButton.IsVisible = _scroller.Offset.X > 1;
            _nextButton.IsVisible = _scroller.Offset.X < _scroller.ScrollBarMaximum.X - 1;
        };
        _prevButton.Click += (_, _) => OnClickPagination(-1);
        _nextButton.Click += (_, _) => OnClickPagination(1);
        _cells.PointerPressed += (_, press) => _Choose((int)(press.GetPosition(_cells).X / Options!.cellViewSize), SecondsToGlide);
        _cells.ContainerPrepared += (_, cell) =>
        {
            cell.Container.Width = Options!.cellViewSize;
            cell.Container.Classes.Set("chosen", cell.Index == _chosen);
        };
    }

    protected override void _SetOptions(VirtualListWidgetOptions options)
    {
        _chosen = options.snapIndex;
        var cells = new DataListOptions { componentTemplate = options.cellTemplate, items = options.CellDataList };
        _cells.Show(options.CellDataList, cells, spacing: 0);
        Run(async () =>
        {
            await Appears(() => _scroller.Viewport.Width > 0); // before, it can't scroll
            _Choose(options.snapIndex, 0);
        });
    }

    void _Choose(int index, double seconds)
    {
        var chosen = _chosen = Math.Clamp(index, 0, Math.Max(0, _cells.ItemCount - 1));
        foreach (var cell in _cells.Rows) cell.Classes.Set("chosen", _cells.IndexFromContainer(cell) == chosen);
        var middle = (chosen + 0.5) * Options!.cellViewSize - _scroller.Viewport.Width / 2;
        var (from, to) = (_scroller.Offset.X, Math.Clamp(middle, 0, _scroller.ScrollBarMaximum.X));
        Run(() => Animate(seconds, new SineEaseInOut(), share =>
        {
            if (_chosen == chosen) _scroller.Offset = new Vector(from + (to - from) * share, 0);
        }));
    }
}
