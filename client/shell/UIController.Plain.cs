/*
 * Draws a message box straight onto the panel in PlainLayer. _ShowPlain stacks the text and one
 * button per given text; a click closes the box and reports the button's index. A box without
 * buttons is taken off by _RemoveLater after FlierSeconds.
 */
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Shell;

// Serves until the dialogs of the window layers are there.
partial class UIController
{
    const double FlierSeconds = 3;

    /// <summary>Where messages are shown.</summary>
    internal static Panel? PlainLayer { get; set; }

    static void _ShowPlain(string message, string[] buttonTexts, Action<int>? callback)
    {
        // Without a layer nothing is shown and the callback isn't called.
        if (PlainLayer is not { } layer) return;
        var rows = new StackPanel { Children = { new TextBlock { Text = message } } };
        var box = new Border { Classes = { "toast" }, Child = rows, HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center };
        for (var i = 0; i < buttonTexts.Length; i++)
        {
            // A for loop shares one i between its rounds: with two buttons, handlers that captured
            // i would both report 2.
            var index = i;
            var button = new Button { Content = buttonTexts[i] };
            button.Click += (_, _) =>
            {
                // Remove gives false once the box is gone, so a second click can't call back
                // again.
                if (layer.Children.Remove(box)) callback?.Invoke(index);
            };
            rows.Children.Add(button);
        }
        layer.Children.Add(box);
        if (buttonTexts.Length == 0) GameClock.Main.Run(() => _RemoveLater(layer, box));
    }

    static async Task _RemoveLater(Panel layer, Control box)
    {
        await GameClock.Main.Real.Wait(FlierSeconds);
        layer.Children.Remove(box);
    }
}
