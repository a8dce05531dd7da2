using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Lists;

/// <summary>
/// Tells a list where it goes on: it has the class "above" when it does so over its upper edge, and "below" under the lower one.
/// </summary>
public static class ListEdges
{
    public static readonly AttachedProperty<bool> AreToldProperty =
        AvaloniaProperty.RegisterAttached<ScrollViewer, bool>("AreTold", typeof(ListEdges));

    static ListEdges() => AreToldProperty.Changed.AddClassHandler<ScrollViewer>((view, change) =>
    {
        view.ScrollChanged -= _OnScrolled;
        if (change.NewValue is true) view.ScrollChanged += _OnScrolled;
    });

    public static bool GetAreTold(ScrollViewer view) => view.GetValue(AreToldProperty);

    public static void SetAreTold(ScrollViewer view, bool value) => view.SetValue(AreToldProperty, value);

    static void _OnScrolled(object? sender, ScrollChangedEventArgs e)
    {
        var view = (ScrollViewer)sender!;
        view.Classes.Set("above", view.Offset.Y > 1);
        view.Classes.Set("below", view.Offset.Y + view.Viewport.Height < view.Extent.Height - 1);
    }
}
