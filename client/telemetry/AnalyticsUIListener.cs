using Avalonia;
using Avalonia.Controls;
using Avalonia.LogicalTree;

namespace Quillmoor.Telemetry;

/// <summary>Reports which buttons are pressed in windows that ask for it.</summary>
public static class AnalyticsUIListener
{
    static AnalyticsUIListener() => Button.ClickEvent.AddClassHandler<Button>((button, _) => _OnPointerClick(button));

    /// <summary>Begins to listen; later calls change nothing.</summary>
    internal static void Init() { }

    /// <summary>The way from the window to the button, for example /Shop[2]/Content[1]/Buy[3].</summary>
    public static string GetButtonXPath(Button targetButton, ClosableWindowCtrl parentWindowTransform)
    {
        var path = "";
        for (StyledElement? step = targetButton; step != null; step = step.Parent)
        {
            var place = step.Parent is ILogical parent ? parent.LogicalChildren.TakeWhile(child => child != step).Count() + 1 : 1;
            path = $"/{step.Name ?? step.GetType().Name}[{place}]{path}";
            if (step == parentWindowTransform) break;
        }

        return path;
    }

    static void _OnPointerClick(Button button)
    {
        if (button is RepeatButton) return; // a slider that is held would tell ten clicks a second
        if (ButtonExtended.GetFor(button) is { analyticsSkipEventTracking: true }) return;
        var window = button.GetSelfAndLogicalAncestors().OfType<ClosableWindowCtrl>().FirstOrDefault();
        if (window?.GetOptions() is not { enableAnalyticsButtonClick: true }) return;
        Analytics.TrackUIEvent(button.Name is { } name ? $"{window.Name}/{name}" : GetButtonXPath(button, window));
    }
}
