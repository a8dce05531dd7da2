/*
 * Shows the button variants and switches on holding, click lock and bounce for three of them, two
 * of which count their clicks.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Buttons", Order = 1)]
public partial class ButtonsPage : UserControl
{
    public ButtonsPage()
    {
        InitializeComponent();
        ButtonExtended.Of(Hold).repeatsWhileHeld = true;
        ButtonExtended.Of(Locked).mutliClickLockDuration = 1;
        ButtonExtended.Of(Bounce).triggerBounceOnEnableDelay = 0.5;
        _CountClicks(Hold, HoldCount);
        _CountClicks(Locked, LockedCount);
    }

    static void _CountClicks(Button button, TextBlock label)
    {
        // The handler captures this variable, so each button keeps its own count.
        var clicks = 0;
        button.Click += (_, _) => label.Text = $"{++clicks}";
    }
}
