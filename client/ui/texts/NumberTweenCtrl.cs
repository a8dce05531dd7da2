using Avalonia.Controls;

namespace Quillmoor.Ui.Texts;

/// <summary>An amount that counts up or down to its new value.</summary>
public sealed class NumberTweenCtrl : BaseComponent
{
    [Part] readonly TextBlock? _text = null;

    int _lastTween;

    public string prefix { get; set; } = "";
    public string postfix { get; set; } = "";
    public bool playScrollSound { get; set; }

    /// <summary>Shortened, as in 2.4M.</summary>
    public bool formatAsChips { get; set; }

    /// <summary>The amount that is shown or being counted to.</summary>
    public long Value { get; private set; }

    internal string? Shown => _text?.Text;

    /// <summary>Shows an amount at once.</summary>
    public void SetValue(long value, bool force = false)
    {
        if (value == Value && !force) return;
        _lastTween++;
        Value = value;
        _Draw(value, isDone: true);
    }

    /// <summary>Counts to an amount within a second.</summary>
    public void AnimateValue(long value)
    {
        if (playScrollSound && value != Value) SoundController.instance.Play("number_scroll");
        AnimateValue(value, 1);
    }

    public void AnimateValue(long value, double duration)
    {
        if (value == Value) return;
        var (from, tween) = (Value, ++_lastTween);
        Value = value;
        Run(() => Animate(duration, null, share =>
        {
            if (tween == _lastTween) _Draw(share < 1 ? from + (long)((value - from) * share) : value, isDone: share >= 1);
        }));
    }

    public void Show(bool isShown) => IsVisible = isShown;

    public void Hide() => Show(false);

    protected override void OnCreated() => _Draw(Value, isDone: true);

    void _Draw(long value, bool isDone)
    {
        var amount = formatAsChips ? Util.FormatChips(value, !isDone) : value.ToString("N0");
        if (_text is null) return; // it is drawn as soon as it has its template
        _text.Text = prefix + amount + postfix;
    }
}
