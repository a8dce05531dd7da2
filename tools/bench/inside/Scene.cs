using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tools.Bench.Inside;

/// <summary>Something that the client does while it is measured.</summary>
abstract class Scene
{
    static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(10);
    static readonly Dictionary<string, Button> _buttons = [];
    static readonly string[] _waysPast = ["TutorialSkipButton", "ContinueButton"]; // what the back key doesn't close

    /// <summary>Returns when the player can do something. It is called before the first frame.</summary>
    public virtual Task WaitUntilReady(Window window) => Task.CompletedTask;

    /// <summary>Goes on until all is measured and told.</summary>
    public abstract Task Play(Window window, Action<string, double> tell);

    /// <summary>Begins to note the buttons that come on screen. To search for them would slow the start down.</summary>
    public static void Prepare() => Control.LoadedEvent.AddClassHandler<Button>((button, _) => _buttons[button.Name ?? ""] = button);

    /// <summary>Returns when the client would hear a click on that button.</summary>
    protected static async Task<Button> WaitForButton(Window window, string name)
    {
        while (true)
        {
            if (IsReached(window, name)) return _buttons[name];
            await Task.Delay(_pause);
            await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Input);
        }
    }

    protected static async Task Press(Window window, string name)
    {
        await WaitForButton(window, name);
        Click(name);
    }

    protected static void Click(string name) => _buttons[name].RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    /// <summary>Presses a button as soon as it can be reached. What has opened by itself in front of it is closed.</summary>
    protected static async Task PressThrough(Window window, string name)
    {
        for (var rounds = 1; !IsReached(window, name); rounds++)
        {
            await Task.Delay(_pause);
            if (rounds % 200 != 0 || !_buttons.TryGetValue(name, out var button) || !button.IsEffectivelyVisible) continue;
            if (Array.Find(_waysPast, other => IsReached(window, other)) is { } wayPast) Click(wayPast);
            else BackKey.Press();
        }
        Click(name);
    }

    /// <summary>True when the client would hear a click on that button now.</summary>
    protected static bool IsReached(Window window, string name) =>
        _buttons.TryGetValue(name, out var button) && button.IsEffectivelyEnabled
        && button.TranslatePoint(button.Bounds.Center - button.Bounds.Position, window) is { } middle
        && window.InputHitTest(middle) is Visual hit && hit.GetSelfAndVisualAncestors().Contains(button);
}
