/*
 * Turns slider moves and button presses into an allowed raise, which the owner reads from
 * RaiseValue when OnRaiseValueChanged fires. A drag goes through the ValueChanged handler, while a
 * button or new options go through SetRaiseValue, which moves the slider itself; both end in
 * _Show. RaiseLimits converts between chips and slider position.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Quillmoor.Table.Moves;

/// <param name="Limits">Between which sums one may raise.</param>
/// <param name="Pot">The pot that is played for.</param>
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

    bool _isSetting;

    /// <summary>Another sum was chosen.</summary>
    public event Action? OnRaiseValueChanged;

    public long RaiseValue { get; private set; }

    public bool IsAllIn => RaiseValue >= _Limits.Maximum;

    /// <summary>
    /// Without options the limits run from 0 to 0, which counts as all-in only, so the sum is 0.
    /// </summary>
    RaiseLimits _Limits => Options?.Limits ?? new(0, 0, 1);

    long _Pot => Options?.Pot ?? 0;

    /// <summary>Chooses a sum, or the nearest one that is allowed.</summary>
    public void SetRaiseValue(long chips)
    {
        // Writing Value fires ValueChanged, whose handler would snap to all-in. With limits 200 to
        // 1,000 and step 50, 970 lands at 0.9625, which gives 950 without the snap and 1,000 with
        // it.
        _isSetting = true;
        _raiseSlider.Value = _Limits.SliderOf(chips);
        _isSetting = false;
        _Show(_Limits.AmountAt(_raiseSlider.Value, snapsToEnd: false));
    }

    protected override void OnCreated()
    {
        _raiseSlider.ValueChanged += (_, e) =>
        {
            if (!_isSetting) _Show(_Limits.AmountAt(e.NewValue));
        };
        _lessButton.Click += (_, _) => SetRaiseValue(RaiseValue - _Limits.Step);
        _moreButton.Click += (_, _) => SetRaiseValue(RaiseValue + _Limits.Step);
        _minimumButton.Click += (_, _) => SetRaiseValue(_Limits.Minimum);
        _halfPotButton.Click += (_, _) => SetRaiseValue(_Pot / 2);
        _potButton.Click += (_, _) => SetRaiseValue(_Pot);
        _allInButton.Click += (_, _) => SetRaiseValue(_Limits.Maximum);
        _minimumButton.Content = Term("room/min");
        _halfPotButton.Content = Term("room/half_pot");
        _potButton.Content = Term("room/pot");
        _allInButton.Content = Term("room/all_in");
    }

    protected override void _SetOptions(PokerRaiseSliderOptions options)
    {
        // With a maximum of 1,000, a pot of 1,500 turns this off but leaves its half, 750, on. A
        // pot below the minimum stays on, as SetRaiseValue lifts it to the minimum.
        _potButton.IsEnabled = _Pot > 0 && _Pot <= _Limits.Maximum;
        _halfPotButton.IsEnabled = _Pot > 0 && _Pot / 2 <= _Limits.Maximum;
        IsEnabled = !_Limits.IsAllInOnly; // there is no other sum to choose
        SetRaiseValue(options.Chosen);
    }

    void _Show(long chips)
    {
        // Set before the event, so that listeners read the new sum; the event also comes when the
        // sum is the same.
        RaiseValue = chips;
        AutomationProperties.SetName(_raiseSlider, $"{chips:N0}");
        OnRaiseValueChanged?.Invoke();
    }
}
