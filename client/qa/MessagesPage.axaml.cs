/*
 * Opens a one-word flier or one of two sentences with bold text, to compare how short and long
 * messages look.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Messages", Order = 7)]
public partial class MessagesPage : UserControl
{
    public MessagesPage()
    {
        InitializeComponent();
        Short.Click += (_, _) => UIController.Flier("Copied");
        Long.Click += (_, _) => UIController.Flier(
            "Your table was closed because nobody else sat down. Your <b>48,200 chips</b> are back in your purse.");
    }
}
