using Avalonia;
using Avalonia.Controls;
using Avalonia.Interactivity;

namespace Quillmoor.Tests;

/// <summary>What tests do with a view on the screen.</summary>
static class OnScreen
{
    public static void Press(this Button button) => button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    public static Rect PlaceIn(this Visual part, Visual view) =>
        new Rect(part.Bounds.Size).TransformToAABB(part.TransformToVisual(view)!.Value);
}
