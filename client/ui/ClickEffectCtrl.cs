/*
 * Plays a wave that grows out of a button and fades. PlayOver puts this component into the
 * button's adorner layer and starts _Play; _Remove takes it out again when the wave ends or when
 * the button leaves the visual tree, whichever comes first.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Ui;

/// <summary>A short effect over a button that was clicked. It stands above all else, so that nothing cuts it off.</summary>
public sealed class ClickEffectCtrl : BaseComponent
{
    const double Seconds = 0.35;
    const double Reach = 10;

    [Part] readonly Border _wave = null!;

    Button? _button;

    protected override Timeline Timeline => GameClock.Main.Real;

    /// <summary>
    /// Lets clicks through to the button underneath.
    /// </summary>
    public ClickEffectCtrl() => IsHitTestVisible = false;

    internal void PlayOver(Button button)
    {
        if (AdornerLayer.GetAdornerLayer(button) is not { } layer) return;
        _button = button;
        _Remove();
        layer.Children.Add(this);
        AdornerLayer.SetAdornedElement(this, button);
        // The wave grows beyond the button's edges, which clipping would cut off.
        AdornerLayer.SetIsClipEnabled(this, false);
        Create();
        button.DetachedFromVisualTree += _OnButtonGone;
        Run(_Play);
    }

    async Task _Play()
    {
        var corner = _button!.CornerRadius.TopLeft;
        await Animate(Seconds, null, share =>
        {
            // Halfway, at a share of 0.5, the border stands 5 out on each side, its corners are
            // rounder by 5 and its opacity is 0.4.
            var way = Reach * share;
            _wave.Margin = new Thickness(-way);
            _wave.CornerRadius = new CornerRadius(corner + way);
            _wave.Opacity = 0.8 * (1 - share);
        });
        _Remove();
    }

    void _OnButtonGone(object? sender, EventArgs e) => _Remove();

    void _Remove()
    {
        _button!.DetachedFromVisualTree -= _OnButtonGone;
        (Parent as Panel)?.Children.Remove(this);
    }
}
