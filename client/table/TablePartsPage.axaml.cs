/*
 * A gallery page whose constructor just loads the content laid out in XAML.
 */
using Avalonia.Controls;
using Quillmoor.Qa;

namespace Quillmoor.Table;

[GalleryPage("Table", "Seats, bets and moves", Order = 1)]
public partial class TablePartsPage : UserControl
{
    public TablePartsPage() => InitializeComponent();
}
