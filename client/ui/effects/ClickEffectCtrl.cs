using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;

namespace Quillmoor.Ui.Effects;

/// <summary>A short effect over a button that was clicked. It stands above all else, so that nothing cuts it off.</summary>
public sealed class ClickEffectCtrl : BaseComponent
{
    const double Seconds = 0.35;
    const double Reach = 10;

    [Part] readonly Border _wave = null!;

    protected override Timeline Timeline => GameClock.Main.Real;

    public ClickEffectCtrl() => IsHitTestVisible = false;

    internal void PlayOver(Button button)
    {
        if (AdornerLayer.GetAdornerLayer(button) is not { } layer) return;
        _Remove(button);
        layer.Children.Add(this);
        AdornerLayer.SetAdornedElement(this, button);
        AdornerLayer.SetIsClipEnabled(this, false);
        Create();
        button.DetachedFromVisualTree += _OnButtonGone;
        Run(() => _Play(button));
    }

    /// <summary>Plays where the player has pressed on something that is no button.</summary>
    /// <param name="parent">Gets it for this moment.</param>
    /// <param name="place">Where, as seen from there.</param>
    internal static void PlayAt(Panel parent, Point place)
    {
        var effect = Util.CreateInstance(R.data.templateCollection_ParticleEffects.ClickWave, parent);
        (effect.HorizontalAlignment, effect.VerticalAlignment) = (HorizontalAlignment.Left, VerticalAlignment.Top);
        effect.Margin = new Thickness(place.X, place.Y, 0, 0);
        effect.Run(async () =>
        {
            await effect.Animate(Seconds, null, share => effect._Show(2 * Reach * share, 0, share));
            effect.Destroy();
        });
    }

    async Task _Play(Button button)
    {
        var corner = button.CornerRadius.TopLeft;
        await Animate(Seconds, null, share => _Show(Reach * share, corner, share));
        _Remove(button);
    }

    void _Show(double way, double corner, double share)
    {
        _wave.Margin = new Thickness(-way);
        _wave.CornerRadius = new CornerRadius(corner + way);
        _wave.Opacity = 0.8 * (1 - share);
    }

    void _OnButtonGone(object? sender, EventArgs e) => _Remove((Button)sender!);

    void _Remove(Button button)
    {
        button.DetachedFromVisualTree -= _OnButtonGone;
        (Parent as Panel)?.Children.Remove(this);
    }
}
