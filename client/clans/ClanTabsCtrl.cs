using Avalonia.Controls;

namespace Quillmoor.Clans;

/// <summary>Tabs beside the title of a window in the middle. What doesn't scroll, such as the line to write in, stands above the rest.</summary>
public sealed class ClanTabsCtrl : TabsWidgetMultiContentCtrl
{
    [Part] readonly ScrollViewer _scrollViewRect = null!;

    public override void SelectButton(int index)
    {
        _scrollViewRect.Offset = default;
        base.SelectButton(index);
    }
}
