using Avalonia.Controls;

namespace Quillmoor.Qa;

public sealed record GalleryRowOptions(string Text) : WidgetItemOptions;

/// <summary>Fills the windows of the gallery. In a side panel it leads to the next one.</summary>
public sealed class GalleryRowCtrl : WidgetItemCtrl<GalleryRowOptions>
{
    [Part] readonly Button _button = null!;

    public static ViewTemplate<GalleryRowCtrl> Look { get; } = new("GalleryRow");

    protected override void OnCreated() => _button.Click += (_, _) =>
    {
        if (Up<MetroWindowCtrl>() is null) return;
        var next = new MetroWindowOptions { title = Options?.Text, widgets = WindowsPage.Rows(6) };
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, next);
    };

    protected override void _SetOptions(GalleryRowOptions options) => _button.Content = options.Text;
}
