using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class DialogTests
{
    [AvaloniaFact]
    public void Shots()
    {
        foreach (var (w, h) in new[] { (1100, 640), (900, 560), (1580, 980) })
        {
            using var stage = new Stage(() => new MainWindow { Width = w, Height = h });
            stage.Pass(1);
            SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Metro, new MessageWindowOptions
            {
                title = "Leave the table?",
                message = "Your 48,200 chips come with you. The hand you are playing is folded.",
                noQueue = true,
                buttons = [new() { text = "Keep playing" }, new() { text = "Leave" }],
            });
            stage.Pass(0.1); stage.Pass(0.5); stage.Pass(0.5);
            stage.Shoot($"message-{w}");
            SystemOverlayManager.instance.CloseAllActiveWindows();
            stage.Pass(1);
            WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.DealerMessageWindow, new DealerMessageWindowOptions
            {
                title = "Welcome to the moor",
                widgets = [new(R.data.coreUtil.DealerMessagePanel, new DealerMessagePanelOptions { message = "I deal the cards here. Take a seat whenever you like: the first chips are on the house.", buttonText = " Ok " })],
            });
            for (var i = 0; i < 10; i++) stage.Pass(0.2);
            stage.Shoot($"dealer-{w}");
            WindowOverlayManager.instance.CloseAllActiveWindows();
            MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
            {
                title = "Friends",
                widgets = [.. Enumerable.Range(1, 14).Select(i => new ClosableWindowOptionsWidget(R.data.metro.MetroWindowTitleWidget, new MetroWindowTitleWidgetOptions { title = $"Row {i}" }))],
            });
            for (var i = 0; i < 4; i++) stage.Pass(0.1);
            stage.Shoot($"metro-a-{w}");
            for (var i = 0; i < 10; i++) stage.Pass(0.2);
            stage.Shoot($"metro-{w}");
            Quillmoor.Shell.UIController.ShowMetroButtonsWindow();
            for (var i = 0; i < 10; i++) stage.Pass(0.2);
            stage.Shoot($"menu-{w}");
            MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
            {
                title = "World chat",
                tabsWidgetOptions = new Quillmoor.Ui.TabsWidgetOptionsMultiContent
                {
                    buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                    buttons = [.. new[] { "Chat", "Events" }.Select(text => new Quillmoor.Ui.TabsWidgetTabOptionsMultiContent
                    {
                        text = text,
                        widgets = [.. Enumerable.Range(1, 20).Select(i => new ClosableWindowOptionsWidget(R.data.metro.MetroWindowTitleWidget, new MetroWindowTitleWidgetOptions { title = $"Row {i}" }))],
                        widgetsMultiContent = [[new(R.data.metro.MetroWindowTitleWidget, new MetroWindowTitleWidgetOptions { title = $"Below" })]],
                    })],
                },
            });
            for (var i = 0; i < 25; i++) stage.Pass(0.1);
            stage.Shoot($"tabs-{w}");
        }
    }
}
