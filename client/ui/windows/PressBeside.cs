using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

/// <summary>What hangs over the scene has no mask: a press beside it counts as one on a mask.</summary>
public static class PressBeside
{
    /// <summary>
    /// Calls back for each press in the scene that isn't on the view, until the view is gone. Buttons there still do what they say.
    /// </summary>
    public static void WhenPressedBeside(this BaseComponent view, Action action)
    {
        if (TopLevel.GetTopLevel(view) is not { } screen) return;
        void OnPressed(object? sender, PointerPressedEventArgs e)
        {
            if (e.Source is not Visual pressed || view.IsVisualAncestorOf(pressed)) return;
            if (pressed.FindAncestorOfType<BaseWindowManager>() is null or SceneOverlayManager) action();
        }
        screen.AddHandler(InputElement.PointerPressedEvent, OnPressed);
        view.WhenDestroyed(() => screen.RemoveHandler(InputElement.PointerPressedEvent, OnPressed));
    }
}
