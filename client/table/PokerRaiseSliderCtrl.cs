using Avalonia.Controls;

namespace Quillmoor.Table;

/// <param name="Limits">Between which sums one may raise.</param>
/// <param name="Pot">What lies in the middle and before the players now.</param>
/// <param name="Chosen">The sum to begin with.</param>
public sealed record PokerRaiseSliderOptions(RaiseLimits Limits, long Pot, long Chosen = 0) : BaseComponentOptions;

/// <summary>Chooses the sum of a raise.</summary>
public sealed class PokerRaiseSliderCtrl : BaseComponent<PokerRaiseSliderOptions>
{
    [Part] readonly Slider _raiseSlider = null!;
    [Part] readonly Button _lessButton = null!;
    [Part] readonly Button _moreButton = null!;
    [Part] readonly Button _minimumButton = null!;
    [Part] readonly Button _halfPotButton = null!;
    [Part] readonly Button _potButton = null!;
    [Part] readonly Button _allInButton = null!;

    RaiseLimits _limits = new(0, 0, 1);
    long _pot, _halfPot;
    bool _isSetting;

    /// <summary>Another sum was chosen.</summary>
    public event Action? OnRaiseValueChanged;

    public long RaiseValue { get; private set; }

    public bool IsAllIn => RaiseValue >= _limits.Maximum;

    /// <summary>Chooses a sum, or the nearest one that is allowed.</summary>
    public void SetRaiseValue(long chips)
    {
        _isSetting = true;
        _raiseSlider.Value = _limits.SliderOf(chips);
        _isSetting = false;
        _Show(_limits.IsAllInOnly ? _limits.Maximum : Math.Clamp(chips, _limits.Minimum, _limits.Maximum));
    }

    protected override void OnCreated()
    {
        _raiseSlider.ValueChanged += (_, e) =>
        {
            if (!_isSetting) _Show(_limits.AmountAt(e.NewValue));
        };
        _lessButton.Click += (_, _) => SetRaiseValue(RaiseValue - _limits.Step);
        _moreButton.Click += (_, _) => SetRaiseValue(RaiseValue + _limits.Step);
        _minimumButton.Click += (_, _) => SetRaiseValue(_limits.Minimum);
        _halfPotButton.Click += (_, _) => SetRaiseValue(_halfPot);
        _potButton.Click += (_, _) => SetRaiseValue(_pot);
        _allInButton.Click += (_, _) => SetRaiseValue(_limits.Maximum);
        _minimumButton.Content = Term("room/min");
        _halfPotButton.Content = Term("room/half_pot");
        _potButton.Content = Term("room/pot");
        _allInButton.Content = Term("room/all_in");
    }

    protected override void _SetOptions(PokerRaiseSliderOptions options)
    {
        _limits = options.Limits;
        var pot = options.Pot + _limits.Call; // he raises by what lies there once he has called
        _pot = _Offer(_potButton, pot, "room/pot_sum");
        _halfPot = _Offer(_halfPotButton, pot / 2, "room/half_pot_sum");
        _raiseSlider.IsEnabled = !_limits.IsAllInOnly;
        SetRaiseValue(options.Chosen);
    }

    /// <summary>A button that is no choice keeps its place, or "All in" would come under a hand that knows where it is.</summary>
    /// <returns>What the raise puts in.</returns>
    long _Offer(Button button, long raise, string sum)
    {
        var chips = _limits.Call + raise;
        button.IsEnabled = _limits.IsPart(chips);
        ToolTip.SetTip(button, Term(sum, ("chips", $"{raise:N0}")) + (chips < _limits.Minimum ? $"\n{Term("room/less_than_raise")}" : ""));
        return chips;
    }

    /// <summary>A sum that is chosen stands out.</summary>
    void _Light(Button button, long chips) => button.Classes.Set("quiet", !button.IsEnabled || RaiseValue != chips);

    void _Show(long chips)
    {
        RaiseValue = chips;
        _Light(_minimumButton, _limits.Minimum);
        _Light(_halfPotButton, _halfPot);
        _Light(_potButton, _pot);
        _Light(_allInButton, _limits.Maximum);
        OnRaiseValueChanged?.Invoke();
    }
}
