using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Qa;

namespace Quillmoor.Tests.Controls;

public class GalleryTests
{
    [AvaloniaFact]
    public void Every_page_opens()
    {
        var gallery = new GalleryWindow();
        using var stage = new Stage(() => gallery);
        foreach (var page in GalleryPage.All)
        {
            gallery.Open(page);
            _Pass(stage, 0.8);
            stage.Shoot($"gallery-{_FileName(page.Title)}");
        }
    }

    [AvaloniaFact]
    public void Every_shape_of_window_opens_and_closes()
    {
        var gallery = new GalleryWindow("All shapes");
        using var stage = new Stage(() => gallery);
        _Pass(stage, 0.1);
        foreach (var button in gallery.GetVisualDescendants().OfType<WindowShapesPage>().Single().GetVisualDescendants().OfType<Button>())
        {
            button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent, button));
            _Pass(stage, 1.2);
            stage.Shoot($"window-{_FileName($"{button.Content}")}");
            Assert.NotEmpty(_Windows(gallery));

            foreach (var window in _Windows(gallery)) window.Close();
            _Pass(stage, 0.6);
            foreach (var window in _Windows(gallery)) window.Close();
            _Pass(stage, 4);
        }
    }

    static IReadOnlyList<ClosableWindowCtrl> _Windows(Window gallery) =>
        [.. gallery.GetVisualDescendants().OfType<ClosableWindowCtrl>().Where(window => window.IsVisible)];

    static void _Pass(Stage stage, double seconds)
    {
        for (var passed = 0.0; passed < seconds; passed += 0.1) stage.Pass(0.1);
    }

    static string _FileName(string title) => title.ToLowerInvariant().Replace(' ', '-');
}
