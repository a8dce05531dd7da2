/*
 * Shows only what its markup holds, without further code.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Art", "Prizes and places", Order = 2)]
public partial class PrizesPage : UserControl
{
    public PrizesPage() => InitializeComponent();
}
