using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;
using Avalonia.VisualTree;

namespace Quillmoor.Tools.Bench.Inside;

/// <summary>Something that the client does while it is measured.</summary>
abstract class Scene
{
    static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(10);
    static readonly Dictionary<string, List<Button>> _buttons = []; // those on screen; some windows have buttons of the same name
    static readonly string[] _waysPast = ["TutorialSkipButton", "ContinueButton"]; // what the back key doesn't close

    /// <summary>Returns when the player can do something. It is called before the first frame.</summary>
    public virtual Task WaitUntilReady(Window window) => Task.CompletedTask;

    /// <summary>Goes on until all is measured and told.</summary>
    public abstract Task Play(Window window, Action<string, double> tell);

    /// <summary>Begins to note the buttons that come on screen. To search for them would slow the start down.</summary>
    public static void Prepare()
    {
        Control.LoadedEvent.AddClassHandler<Button>((button, _) =>
        {
            if (!_buttons.TryGetValue(button.Name ?? "", out var same)) _buttons[button.Name ?? ""] = same = [];
            same.Add(button);
        });
        Control.UnloadedEvent.AddClassHandler<Button>((button, _) => _buttons[button.Name ?? ""].Remove(button));
    }

    /// <summary>Returns when the client would hear a click on that button.</summary>
    protected static async Task<Button> WaitForButton(Window window, string name)
    {
        while (true)
        {
            if (_FindReached(window, name) is { } button) return button;
            await Task.Delay(_pause);
            await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Input);
        }
    }

    protected static async Task Press(Window window, string name) => _Click(await WaitForButton(window, name));

    /// <summary>Presses a button if it can be reached now.</summary>
    protected static bool TryPress(Window window, string name)
    {
        if (_FindReached(window, name) is not { } button) return false;
        _Click(button);
        return true;
    }

    /// <summary>Presses a button as soon as it can be reached. What has opened by itself in front of it is closed.</summary>
    protected static async Task PressThrough(Window window, string name)
    {
        for (var rounds = 1; !TryPress(window, name); rounds++)
        {
            await Task.Delay(_pause);
            if (rounds % 200 != 0) continue;
            if (!_buttons.TryGetValue(name, out var same) || !same.Exists(button => button.IsEffectivelyVisible)) continue;
            if (!_waysPast.Any(other => TryPress(window, other))) BackKey.Press();
        }
    }

    /// <summary>True when the client would hear a click on that button now.</summary>
    protected static bool IsReached(Window window, string name) => _FindReached(window, name) is not null;

    static Button? _FindReached(Window window, string name) => _buttons.GetValueOrDefault(name)?.FindLast(button =>
        button.IsEffectivelyEnabled
        && button.TranslatePoint(button.Bounds.Center - button.Bounds.Position, window) is { } middle
        && window.InputHitTest(middle) is Visual hit && hit.GetSelfAndVisualAncestors().Contains(button));

    static void _Click(Button button) => button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
}
