using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Quillmoor.Guidance.Tutorial;

/// <summary>Where a bubble would like to stand around its target.</summary>
public static class TutorialWindowMessageItemAlignment
{
    public const string
        Auto = nameof(Auto),
        TopCenter = nameof(TopCenter),
        BottomCenter = nameof(BottomCenter),
        LeftCenter = nameof(LeftCenter), LeftTop = nameof(LeftTop), LeftBottom = nameof(LeftBottom),
        RightCenter = nameof(RightCenter), RightTop = nameof(RightTop), RightBottom = nameof(RightBottom);
}

public sealed record TutorialWindowMessageItemOptions : ClosableWindowOptions
{
    public string? message { get; init; }
    public string alignment { get; init; } = TutorialWindowMessageItemAlignment.Auto;
    /// <summary>What the bubble explains and follows.</summary>
    public required Control target { get; init; }
    /// <summary>What belongs to it and lies in the same light.</summary>
    public Control? companion { get; init; }
    /// <summary>How far the light reaches beyond both.</summary>
    public double room { get; init; }
    /// <summary>How often the target has to be pressed.</summary>
    public int clickCount { get; init; } = 1;
    /// <summary>Seconds after which the bubble is gone by itself, unless a button has to be pressed; 0 for never.</summary>
    public double autoFinishTime { get; init; }
    public Action? callback { get; init; }
    /// <summary>What a button "Skip" in the bubble does; without it there is none.</summary>
    public Action? skip { get; init; }
    /// <summary>Whether the dealer looks over the edge of what he says.</summary>
    public bool showFullCharacter { get; init; }
    /// <summary>Whether a press on the target presses its button, too.</summary>
    public bool triggerButton { get; init; } = true;
    /// <summary>Whether a press beside a button is enough.</summary>
    public bool closeOnOutsideClick { get; init; }
}

/// <summary>
/// Explains one thing on the screen: a ring lies around it, all else rests in the shade. A button has to be pressed; with
/// anything else a press anywhere is enough. The bubble closes when its target is gone.
/// </summary>
public sealed class TutorialWindowMessageItemCtrl : ClosableWindowCtrl<TutorialWindowMessageItemOptions>
{
    const double SecondsBetweenLooks = 0.1, SecondsToGo = 2, Ring = 5;

    [Part] readonly Panel _background = null!;
    [Part] readonly Border _buttonHighlight = null!;
    [Part] readonly Panel _characterLeft = null!;
    [Part] readonly ContentControl _messagePanel = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly Control _continueHint = null!;
    [Part] readonly Button _skipButton = null!;
    [Part(In = "MessagePanel")] readonly Border _tip = null!;

    int _clicksLeft;

    /// <summary>The bubble that is open, or null.</summary>
    public static TutorialWindowMessageItemCtrl? instance => StillOpen<TutorialWindowMessageItemCtrl>();

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        _background.Focus(); // also over a side panel, which would keep the keyboard
    }

    /// <summary>The button that the player has to press; null when a press anywhere is enough.</summary>
    public Button? TargetButton => Options is { triggerButton: true } options ? options.target as Button : null;

    /// <summary>The player has pressed somewhere.</summary>
    /// <param name="place">Where, as seen from this view.</param>
    public void OnClickBackgroundButton(Point place)
    {
        if (Options is not { } options || IsWindowCloseCalled()) return;
        if (TargetButton is null || _FindTarget()?.Inflate(Ring).Contains(place) == true) _Press(options);
        else if (options.closeOnOutsideClick) _Finish(options);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        (_background.Focusable, _background.FocusAdorner) = (true, null);
        _skipButton.Click += (_, _) => Options?.skip?.Invoke();
        _background.PointerPressed += (_, e) => OnClickBackgroundButton(e.GetPosition(this));
        LayoutUpdated += (_, _) => _Place(); // the window has another size
    }

    protected override void _SetOptions(TutorialWindowMessageItemOptions options)
    {
        _clicksLeft = options.clickCount;
        _messagePanel.IsVisible = options.message is not null;
        _message.Text = options.message;
        _continueHint.IsVisible = TargetButton is null;
        _skipButton.IsVisible = options.skip is not null;
        if (options.showFullCharacter) Util.CreateInstance(R.data.dealer.Dealer, _characterLeft);
        SoundController.instance.Play("woosh_quick");
        if (options.message is not null) SoundController.instance.Play("message_pop");
        Run(_FollowTarget);
        if (options.autoFinishTime > 0) Run(async () =>
        {
            await Wait(Math.Max(0, options.autoFinishTime - SecondsToGo));
            OnClickBackgroundButton(default);
        });
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Key is not (Key.Enter or Key.Space) || Options is not { } options || IsWindowCloseCalled()) return;
        e.Handled = true;
        _Press(options);
    }

    void _Press(TutorialWindowMessageItemOptions options)
    {
        TargetButton?.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        if (_clicksLeft-- == 1) _Finish(options);
    }

    void _Finish(TutorialWindowMessageItemOptions options)
    {
        if (IsWindowCloseCalled()) return;
        options.callback?.Invoke();
        Close();
    }

    /// <summary>What moves by itself tells nobody: the bubble looks for its target now and then.</summary>
    async Task _FollowTarget()
    {
        for (var misses = 0; misses < 2; await Wait(SecondsBetweenLooks)) misses = _Place() ? 0 : misses + 1;
        Close();
    }

    Rect? _FindTarget()
    {
        if (_Find(Options?.target) is not { } target) return null;
        return target.Union(_Find(Options!.companion) ?? target).Inflate(Options.room);
    }

    Rect? _Find(Control? part) => part is { IsEffectivelyVisible: true } && part.TransformToVisual(this) is { } way
        ? new Rect(part.Bounds.Size).TransformToAABB(way) : null;

    bool _Place()
    {
        if (IsWindowCloseCalled() || Bounds.Width == 0) return true;
        if (_FindTarget() is not { } target) return false;
        var ring = target.Inflate(Ring).Intersect(new Rect(Bounds.Size).Deflate(1));
        (_buttonHighlight.Width, _buttonHighlight.Height) = (Math.Round(ring.Width), Math.Round(ring.Height));
        _MoveTo(_buttonHighlight, ring.TopLeft);
        var round = Options!.target is TemplatedControl { CornerRadius.TopLeft: > 0 and var own } ? own : 14;
        _buttonHighlight.CornerRadius = new(round + Ring);

        var size = _messagePanel.DesiredSize;
        var place = BubblePlace.Of(target, size, Bounds.Size, Options.alignment, Options.showFullCharacter);
        _MoveTo(_messagePanel, place.Corner);
        _characterLeft.IsVisible = place.HasFigure;
        _MoveTo(_characterLeft, place.Corner - new Point(0, BubblePlace.Figure.Height));
        _ShowTip(place);
        return true;
    }

    void _ShowTip(BubblePlace place)
    {
        _messagePanel.Classes.Set("up", place.Side == BubbleSide.Below);
        _messagePanel.Classes.Set("down", place.Side == BubbleSide.Above);
        _messagePanel.Classes.Set("left", place.Side == BubbleSide.Right);
        _messagePanel.Classes.Set("right", place.Side == BubbleSide.Left);
        var start = Math.Round(place.Tip - _tip.Width / 2);
        _tip.Margin = place.Side is BubbleSide.Left or BubbleSide.Right ? new(-11, start, -11, 0) : new(start, -11, 0, -11);
    }

    static void _MoveTo(Control part, Point place)
    {
        Canvas.SetLeft(part, Math.Round(place.X));
        Canvas.SetTop(part, Math.Round(place.Y));
    }
}
