using System.Runtime.CompilerServices;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class LeakTests
{
    [AvaloniaFact]
    public void Windows_that_were_closed_are_forgotten()
    {
        using var stage = new Stage();
        stage.Root.Children.Add(new WindowLayers());
        List<WeakReference> closed = [.. Enumerable.Range(0, 5).Select(_ => _OpenAndClose(stage))];

        // the last one may still stand on the stack
        _OpenAndClose(stage);
        for (var i = 0; i < 3; i++)
        {
            stage.Pass(6);
            stage.Window.UpdateLayout();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.DoesNotContain(closed, window => window.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference _OpenAndClose(Stage stage)
    {
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, new MetroWindowOptions { title = "Menu", widgets = [new(R.data.metro.MetroButtonPanelSmall, new MetroButtonsPanelOptions())] });
        var window = new WeakReference(MetroOverlayManager.instance.GetActiveWindow());
        for (var i = 0; i < 5; i++) stage.Pass(0.1);
        MetroOverlayManager.instance.CloseActiveWindow();
        stage.Pass(0.5);
        stage.Pass(0);
        return window;
    }
}
