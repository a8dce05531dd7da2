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
    static readonly Dictionary<string, Button> _buttons = [];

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
        var button = await WaitForButton(window, name);
        button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
    }

    /// <summary>True when the client would hear a click on that button now.</summary>
    protected static bool IsReached(Window window, string name) =>
        _buttons.TryGetValue(name, out var button) && button.IsEffectivelyEnabled
        && button.TranslatePoint(button.Bounds.Center - button.Bounds.Position, window) is { } middle
        && window.InputHitTest(middle) is Visual hit && hit.GetSelfAndVisualAncestors().Contains(button);
}
