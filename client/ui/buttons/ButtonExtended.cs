using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Quillmoor.Ui.Buttons;

/// <summary>
/// What goes along with the click of a button: a sound, a wave of light, haptics, a lock against double clicks, a line in the analytics.
/// Every button of the game has it; <see cref="Of"/> gives one button's own, to change it.
/// </summary>
public sealed class ButtonExtended
{
    public const string None = "none";
    const double RepeatSeconds = 0.1;

    /// <summary>Set in a template: <c>&lt;ui:ButtonExtended.For&gt;&lt;ui:ButtonExtended clickSound="none" /&gt;</c>.</summary>
    public static readonly AttachedProperty<ButtonExtended?> ForProperty =
        AvaloniaProperty.RegisterAttached<ButtonExtended, Button, ButtonExtended?>("For");

    static IDisposable? _everyClick;

    Button? _button;
    ClickEffectCtrl? _particleSource;
    TimeSpan _lastClickTime = TimeSpan.MinValue;
    CancellationTokenSource? _repeat;

    static ButtonExtended()
    {
        ForProperty.Changed.AddClassHandler<Button>((button, change) => (change.NewValue as ButtonExtended)?._Attach(button));
        // most buttons with a tooltip are a mere icon, of which a screen reader knows no name
        ToolTip.TipProperty.Changed.AddClassHandler<Button>((button, change) =>
        {
            if (change.NewValue is string name) AutomationProperties.SetName(button, name);
        });
    }

    /// <summary>The name of a sound, or "none".</summary>
    public string clickSound { get; set; } = "button_click";

    /// <summary>The name of a click effect, or "none".</summary>
    public string clickEffect { get; set; } = "ClickWave";

    /// <summary>Seconds from the click to <see cref="OnClick"/>.</summary>
    public double clickDelay { get; set; } = 0.25;

    public HapticTypes hapticFeedbackType { get; set; }

    /// <summary>Seconds for which the button takes no other click; 0 or less for no lock.</summary>
    public double mutliClickLockDuration { get; set; } = -1;

    /// <summary>Seconds after which the button bounces once whenever it appears; 0 or less for never.</summary>
    public double triggerBounceOnEnableDelay { get; set; }

    /// <summary>Clicks again and again while the button is held down, as for plus and minus.</summary>
    public bool repeatsWhileHeld { get; set; }

    public bool analyticsSkipEventTracking { get; set; }

    /// <summary>Raised a moment after the click, when its effect has been seen. The button's own Click comes at once.</summary>
    public event Action? OnClick;

    // buttons live in pauses, too
    static Timeline Time => GameClock.Main.Real;

    bool IsLocked => mutliClickLockDuration > 0 && _lastClickTime != TimeSpan.MinValue
        && Time.Now - _lastClickTime < TimeSpan.FromSeconds(mutliClickLockDuration);

    public static ButtonExtended? GetFor(Button button) => button.GetValue(ForProperty);

    public static void SetFor(Button button, ButtonExtended? value) => button.SetValue(ForProperty, value);

    public static ButtonExtended Of(Button button)
    {
        if (GetFor(button) is { } own) return own;
        SetFor(button, own = new ButtonExtended());
        return own;
    }

    /// <summary>From now on every button clicks. Those that repeat by themselves, as in sliders, stay silent.</summary>
    public static void Init() => _everyClick ??= Button.ClickEvent.AddClassHandler<Button>((button, e) =>
    {
        // a click that bubbles up belongs to the button inside
        if (e.Source == button && button is not RepeatButton) Of(button)._OnClickButton(e);
    });

    public void PlayAudio()
    {
        if (clickSound != None) SoundController.instance.Play(clickSound);
    }

    public void PlayParticle()
    {
        if (clickEffect == None || _button is not { IsEffectivelyVisible: true }) return;
        if (_particleSource is null)
        {
            if (R.data.templateCollection_ParticleEffects.GetTemplate(clickEffect) is not { } template)
            {
                Util.LogError($"There is no click effect {clickEffect}");
                return;
            }
            _particleSource = template.CreateView();
        }
        _particleSource.PlayOver(_button);
    }

    public void PlayHapticResponse()
    {
        if (hapticFeedbackType != HapticTypes.None) Util.Vibrate(hapticFeedbackType);
    }

    public void OnRepeatClickMouseDown()
    {
        if (_repeat is not null) return;
        var repeat = _repeat = new CancellationTokenSource();
        GameClock.Main.Run(async () =>
        {
            while (_button is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true })
            {
                await Time.Wait(RepeatSeconds, repeat.Token);
                _button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent, _button));
            }
            OnRepeatClickMouseUp();
        });
    }

    public void OnRepeatClickMouseUp()
    {
        _repeat?.Cancel();
        _repeat = null;
    }

    void _Attach(Button button)
    {
        _button = button;
        button.AddHandler(InputElement.PointerPressedEvent, (_, _) => _WhenHeld(OnRepeatClickMouseDown), handledEventsToo: true);
        button.AddHandler(InputElement.PointerReleasedEvent, (_, _) => _WhenHeld(OnRepeatClickMouseUp), handledEventsToo: true);
        button.PointerCaptureLost += (_, _) => _WhenHeld(OnRepeatClickMouseUp);
        button.AttachedToVisualTree += (_, _) => _BounceWhenShown();
        button.PropertyChanged += (_, change) =>
        {
            if (change.Property == Visual.IsVisibleProperty && button.IsVisible) _BounceWhenShown();
        };
    }

    void _WhenHeld(Action action)
    {
        if (repeatsWhileHeld) action();
    }

    void _OnClickButton(RoutedEventArgs click)
    {
        if (IsLocked)
        {
            click.Handled = true;
            return;
        }
        _lastClickTime = Time.Now;
        PlayAudio();
        PlayParticle();
        PlayHapticResponse();
        if (OnClick is not null) GameClock.Main.Run(_RaiseLater);
    }

    async Task _RaiseLater()
    {
        await Time.Wait(clickDelay);
        OnClick?.Invoke();
    }

    void _BounceWhenShown()
    {
        if (triggerBounceOnEnableDelay > 0) GameClock.Main.Run(_Bounce);
    }

    async Task _Bounce()
    {
        await Time.Wait(triggerBounceOnEnableDelay);
        if (_button is not { IsEffectivelyVisible: true } button) return;
        var pose = Pose.Of(button);
        await Time.Animate(0.45, share => pose.Scale = 1 + 0.12 * Math.Sin(share * Math.PI * 2) * (1 - share));
    }
}
