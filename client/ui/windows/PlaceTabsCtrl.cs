using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// Tabs beside the title of a window in the middle (MetroWindowPlace). What doesn't scroll, such as the line to write in,
/// stands above the rest.
/// </summary>
public sealed class PlaceTabsCtrl : TabsWidgetMultiContentCtrl
{
    [Part] readonly ScrollViewer _scrollViewRect = null!;

    public override void SelectButton(int index)
    {
        _scrollViewRect.Offset = default;
        base.SelectButton(index);
    }
}
