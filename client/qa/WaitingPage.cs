/*
 * Gives a button to each way of making the player wait or of asking him something. _Add ties a
 * caption to an action that runs anew at each click. The splash is a task of its own, run on the
 * main game clock, because it has to close itself after a while.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>What the player sees while he has to wait, and what he is asked.</summary>
[GalleryPage("Windows", "Waiting and asking", Order = 9)]
public sealed class WaitingPage : WrapPanel
{
    const double SecondsOfSplash = 4;

    public WaitingPage()
    {
        (ItemSpacing, LineSpacing) = (8, 8);
        _Add("Splash", () => GameClock.Main.Run(_ShowSplash));
        _Add("Transition", UIController.ShowTransitionWindow);
        _Add("Loading", () => EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.LoadingWindow, new LoadingWindowOptions
        {
            noQueue = true,
            initCallback = window =>
            {
                ((LoadingWindowCtrl)window).UpdateStatus(7, 12);
                ((LoadingWindowCtrl)window).SetDownloadProgress(0.6);
            },
        }));
        _Add("Question", () => UIController.Choose("Leave the table?", "Your chips go back to your purse.", ["Stay", "Leave"]));
        _Add("Alert", () => UIController.Alert("The table is full", "Somebody was quicker. There are more tables in the lobby."));
        _Add("Link", () => UIController.ShowLinkMessageWindow("Write to us", "help@example.com"));
    }

    static async Task _ShowSplash()
    {
        UIController.ShowSplashScreen();
        // Read only after ShowSplashScreen, since the code counts on an instance being there by
        // now.
        var splash = SplashScreenCtrl.instance!;
        splash.SetTitle(Term("splash/loading_casino"));
        splash.SetProgress(0.9);
        // Progress stands at 0.9 for these four seconds. The local variable keeps hold of this
        // very splash, so Close goes to it even if the instance has changed in the meantime.
        await GameClock.Main.Real.Wait(SecondsOfSplash);
        splash.Close();
    }

    void _Add(string name, Action open)
    {
        var button = new Button { Content = name };
        button.Click += (_, _) => open();
        Children.Add(button);
    }
}
