using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Quillmoor.Engine.Platform;

/// <summary>Knows where the pointer is and whether its main button is held, whoever handles the event.</summary>
static class PointerWatch
{
    static TopLevel? _window;
    static Point _position;

    static PointerWatch()
    {
        const RoutingStrategies before = RoutingStrategies.Tunnel;
        InputElement.PointerPressedEvent.AddClassHandler<TopLevel>((window, e) => _Follow(window, e), before, handledEventsToo: true);
        InputElement.PointerMovedEvent.AddClassHandler<TopLevel>((window, e) => _Follow(window, e), before, handledEventsToo: true);
        InputElement.PointerReleasedEvent.AddClassHandler<TopLevel>((window, e) => _Follow(window, e), before, handledEventsToo: true);
    }

    public static bool IsHeld { get; private set; }

    /// <summary>True when the pointer is over the control's rectangle, whatever lies above it.</summary>
    public static bool IsOver(Visual control) =>
        _window is { } window && window.TranslatePoint(_position, control) is { } place && new Rect(control.Bounds.Size).Contains(place);

    static void _Follow(TopLevel window, PointerEventArgs e)
    {
        _window = window;
        _position = e.GetPosition(window);
        IsHeld = e.GetCurrentPoint(window).Properties.IsLeftButtonPressed;
    }
}
