using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

/// <summary>The one place of all notices: above, in the middle. Nothing that is read or pressed lies under it.</summary>
static class NoticePlace
{
    const double Top = 4, Width = 268, WidthOfLine = 600, Height = 104;
    const double DrawnHeight = 640, TopAtTable = 98, WidthAtTable = 272, HeightAtTable = 68;

    /// <summary>In the lobby between what stands in the upper corners. A window begins below one line, which may be longer there.</summary>
    public static Rect Above(Size area, bool isOverWindow) => _InMiddle(area, Top, isOverWindow ? WidthOfLine : Width, Height);

    /// <summary>At a table the dealer's face is in the middle: before his chest, between the upmost seats and above his words.</summary>
    public static Rect AtTable(Size area) => _InMiddle(area, area.Height - DrawnHeight + TopAtTable, WidthAtTable, HeightAtTable);

    static Rect _InMiddle(Size area, double top, double width, double height) => new((area.Width - width) / 2, top, width, height);
}

/// <summary>Holds what a notice shows.</summary>
public sealed class NoticeBox : Panel;
