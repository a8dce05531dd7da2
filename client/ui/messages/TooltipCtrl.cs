/*
 * Shows a help text in a bubble to the right or left of a control. Setting options fills in the
 * text, picks the pointer and makes the bubble transparent; a frame later _Place measures it,
 * moves it and lets it be seen. Without a text or a target it stays transparent.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

public sealed record TooltipOptions : ClosableWindowOptions
{
    public enum TooltipLocation { RightCenter, LeftCenter }

    /// <summary>The name of the text in the catalogue.</summary>
    public string? helpTipName { get; init; }
    /// <summary>What the text explains.</summary>
    public Control? rectValue { get; init; }
    public TooltipLocation location { get; init; }
}

/// <summary>A bubble with a help text beside what it explains.</summary>
public sealed class TooltipCtrl : ClosableWindowCtrl<TooltipOptions>
{
    const double Gap = 6;

    [Part] readonly TextBlock _tooltipText = null!;
    [Part] readonly Control _bubble = null!;
    [Part] readonly Control _leftPointer = null!;
    [Part] readonly Control _rightPointer = null!;

    /// <summary>The tooltip that was last given options.</summary>
    public static TooltipCtrl? instance => Shown<TooltipCtrl>();

    protected override void _SetOptions(TooltipOptions options)
    {
        var tip = Items.instance.GetGroupItem("HELP_TIP", options.helpTipName ?? "");
        // A translation that isn't empty wins; otherwise the item's own "d" setting is taken.
        var text = tip?.locale.description is { Length: > 0 } translated ? translated : tip?.Settings.Text("d");
        RichText.Show(_tooltipText, text);
        _leftPointer.IsVisible = options.location == TooltipOptions.TooltipLocation.RightCenter;
        _rightPointer.IsVisible = options.location == TooltipOptions.TooltipLocation.LeftCenter;
        // Transparent rather than invisible: an invisible control gets no size in layout, and
        // _Place needs one.
        _bubble.Opacity = 0;
        if (!string.IsNullOrEmpty(text)) Run(() => _Place(options));
    }

    async Task _Place(TooltipOptions options)
    {
        await NextFrame();
        if (options.rectValue is not { } target || target.TranslatePoint(default, this) is not { } place) return;
        UpdateLayout();
        var size = _bubble.DesiredSize;
        var isAtRight = options.location == TooltipOptions.TooltipLocation.RightCenter;
        // A target at 100, 40 wide, puts a bubble of width 80 at 146 on the right, or at 14 on the
        // left.
        var x = isAtRight ? place.X + target.Bounds.Width + Gap : place.X - size.Width - Gap;
        Canvas.SetLeft(_bubble, x);
        // Centres it on the target: one 60 high beside a target 20 high begins 20 above it.
        Canvas.SetTop(_bubble, place.Y + (target.Bounds.Height - size.Height) / 2);
        _bubble.Opacity = 1;
    }
}
