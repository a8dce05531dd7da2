/*
 * Shows the portraits by number, each with a tooltip that tells which face it is.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Players", Order = 8)]
public partial class PlayersPage : UserControl
{
    const int FaceCount = 60;

    public PlayersPage()
    {
        InitializeComponent();
        // Faces count from 1, so the last is FaceCount itself.
        for (var face = 1; face <= FaceCount; face++)
        {
            var portrait = new PortraitArt { Face = face, Width = 40, Height = 40 };
            ToolTip.SetTip(portrait, $"Face {face}");
            Faces.Children.Add(portrait);
        }
    }
}
