using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Quillmoor.Lobby;

/// <summary>
/// Cards side by side, the picked one in the middle. They follow the mouse, the wheel and the arrow keys, and always come
/// to rest on a card.
/// </summary>
public sealed class CardCarousel : Panel
{
    // from the middle to the first neighbour, and from there to each further card
    const double FirstStep = 308, NextStep = 262;
    const double DragStart = 6, ThrowSeconds = 0.18, FadeWidth = 90;

    CancellationTokenSource? _glide;
    double _position, _speed, _wheel;

    /// <summary>Where the button went down, and where the cards were then.</summary>
    (double X, double Position)? _pressed;

    /// <summary>None unless the cards are being dragged.</summary>
    (double Position, TimeSpan Time)? _lastMove;

    public CardCarousel()
    {
        Background = Brushes.Transparent; // the gaps can be dragged, too
        AddHandler(PointerPressedEvent, _OnPressed, RoutingStrategies.Tunnel);
        AddHandler(PointerMovedEvent, _OnMoved, RoutingStrategies.Tunnel);
        AddHandler(PointerReleasedEvent, _OnReleased, RoutingStrategies.Tunnel);
        AddHandler(GotFocusEvent, _OnGotFocus);
        PointerCaptureLost += (_, _) => _EndDrag();

        // Tab stops at the card in the middle and then goes on; the arrow keys lead to the others
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Once);
    }

    /// <summary>The cards have come to rest on this one.</summary>
    public event Action<int>? OnCellIndexChange;

    /// <summary>Another card is nearest to the middle while they move.</summary>
    public event Action<int>? OnPass;

    /// <summary>False holds the cards where they are; only <see cref="SnapTo"/> moves them.</summary>
    public bool CanScroll { get; set; } = true;

    /// <summary>The card to which they glide, or on which they rest.</summary>
    public int Target { get; private set; }

    /// <summary>The card that is nearest to the middle.</summary>
    public int Index => (int)Math.Round(Math.Clamp(_position, 0, Last));

    int Count => Children.Count(card => card.IsVisible);

    int Last => Math.Max(0, Count - 1);

    static TimeSpan Now => GameClock.Main.Real.Now;

    /// <summary>Lets the cards glide until this one is in the middle.</summary>
    public void SnapTo(int index)
    {
        var (from, to) = (_position, Math.Clamp(index, 0, Last));
        if (_glide is not null && to == Target) return;
        _Stop();
        Target = to;
        if (from == to) return;
        var glide = _glide = new CancellationTokenSource();
        var seconds = Math.Min(0.3 + 0.04 * Math.Abs(to - from), 0.8);
        GameClock.Main.Run(async () =>
        {
            var easing = new CubicEaseOut();
            void Show(double share) => _MoveTo(share < 1 ? from + (to - from) * easing.Ease(share) : to);
            await GameClock.Main.Real.Animate(seconds, Show, glide.Token);
            _glide = null;
            OnCellIndexChange?.Invoke(to);
        });
    }

    protected override Size MeasureOverride(Size availableSize)
    {
        var height = 0.0;
        foreach (var card in Children)
        {
            card.Measure(Size.Infinity);
            height = Math.Max(height, card.DesiredSize.Height);
        }
        return new Size(double.IsFinite(availableSize.Width) ? availableSize.Width : FirstStep * 2, height);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        foreach (var card in Children) card.Arrange(new Rect(finalSize).CenterRect(new Rect(card.DesiredSize)));
        _Place(finalSize.Width);
        return finalSize;
    }

    protected override void OnPointerWheelChanged(PointerWheelEventArgs e)
    {
        base.OnPointerWheelChanged(e);
        if (!CanScroll) return;
        e.Handled = true;
        _wheel += e.Delta.X != 0 ? e.Delta.X : e.Delta.Y;
        if (Math.Abs(_wheel) < 1) return; // a touchpad sends many small pieces
        SnapTo(Target - Math.Sign(_wheel));
        _wheel = 0;
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (!CanScroll || e.Key is not (Key.Left or Key.Right)) return;
        e.Handled = true;
        var next = _IndexOf(e.Source) + (e.Key == Key.Left ? -1 : 1);
        if (next >= 0 && next < Count) _ButtonOf(next)?.Focus(NavigationMethod.Directional);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        _Stop();
    }

    void _OnPressed(object? sender, PointerPressedEventArgs e)
    {
        if (!CanScroll || !e.GetCurrentPoint(this).Properties.IsLeftButtonPressed) return;
        _pressed = (e.GetPosition(this).X, _position);
    }

    void _OnMoved(object? sender, PointerEventArgs e)
    {
        if (_pressed is not { } start) return;
        var way = e.GetPosition(this).X - start.X;
        if (_lastMove is not { } last)
        {
            if (Math.Abs(way) < DragStart) return;
            _Stop();
            _speed = 0;
            _lastMove = last = (_position, Now);
            e.Pointer.Capture(this); // no button is clicked any more
        }
        var position = start.Position - way / FirstStep;
        var end = Math.Clamp(position, 0, Last);
        _MoveTo(end + (position - end) * 0.3); // beyond the last card it gets hard
        var (passed, time) = ((Now - last.Time).TotalSeconds, Now);
        if (passed <= 0) return;
        _speed = (_position - last.Position) / passed;
        _lastMove = (_position, time);
    }

    void _OnReleased(object? sender, PointerReleasedEventArgs e)
    {
        if (_lastMove is not null) e.Pointer.Capture(null);
        _EndDrag();
    }

    void _EndDrag()
    {
        _pressed = null;
        if (_lastMove is not { } last) return;
        _lastMove = null;
        var isThrown = (Now - last.Time).TotalSeconds < 0.1;
        SnapTo((int)Math.Round(_position + (isThrown ? _speed * ThrowSeconds : 0)));
    }

    /// <summary>Who goes through the cards with the keyboard sees where he is.</summary>
    void _OnGotFocus(object? sender, FocusChangedEventArgs e)
    {
        if (e.NavigationMethod is not (NavigationMethod.Tab or NavigationMethod.Directional)) return;
        if (_IndexOf(e.Source) is >= 0 and var index) SnapTo(index);
    }

    /// <summary>The card that a control stands in, or -1.</summary>
    int _IndexOf(object? inside) =>
        Children.IndexOf((inside as Visual)?.GetSelfAndVisualAncestors().OfType<Control>().FirstOrDefault(Children.Contains)!);

    Button? _ButtonOf(int index)
    {
        var shown = Children.Where(card => card.IsVisible).ElementAtOrDefault(index);
        return shown?.GetVisualDescendants().OfType<Button>().FirstOrDefault();
    }

    void _Stop()
    {
        _glide?.Cancel();
        _glide = null;
    }

    void _MoveTo(double position)
    {
        var before = Index;
        _position = position;
        _Place(Bounds.Width);
        if (Index != before) OnPass?.Invoke(Index);
    }

    void _Place(double width)
    {
        KeyboardNavigation.SetTabOnceActiveElement(this, _ButtonOf(Index));
        for (var i = 0; i < Children.Count; i++)
        {
            var (card, distance) = (Children[i], i - _position);
            var near = Math.Clamp(distance, -1, 1);
            var place = near * FirstStep + (distance - near) * NextStep;
            Pose.Of(card).Position = new Point(place, 0);
            // what doesn't fit beside the others any more fades away
            var outside = Math.Abs(place) + NextStep / 2 - width / 2;
            card.Opacity = Math.Clamp(1 - outside / FadeWidth, 0, 1);
            card.IsHitTestVisible = card.Opacity > 0.5;
        }
    }
}
