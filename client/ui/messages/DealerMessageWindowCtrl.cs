using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

public record DealerMessageWindowOptions : ClosableWindowOptions
{
    public bool animateDealerIn { get; init; } = true;
    public bool animateDealerOut { get; init; } = true;
    /// <summary>How much of the dealer is seen: "default", "full_height" or "full_height_cards".</summary>
    public string characterPosition { get; init; } = "default";
    /// <summary>Decides what happens on a click on the way on. Without it the window closes.</summary>
    public Action<ClosableWindowCtrl>? buttonClickCallback { get; init; }
    public bool showCloseButton { get; init; }
}

/// <summary>The dealer beside a panel that speaks for him; the panel is a widget.</summary>
public class DealerMessageWindowCtrl : ClosableWindowCtrl<DealerMessageWindowOptions>
{
    const double SecondsToEnter = 0.45, SecondsToLeave = 0.2;

    /// <summary>Where the dealer comes from.</summary>
    static readonly Point _aside = new(0, 90);

    [Part] readonly Panel _character = null!;

    /// <summary>Who speaks.</summary>
    protected Dealer.DealerCtrl Speaker { get; private set; } = null!;

    protected override Control? FirstFocus => MainButton;

    /// <summary>He says what stands in the panel.</summary>
    internal void Speak(string? markup)
    {
        Speaker.Talk(RichText.Strip(markup));
        Speaker.Smile();
    }

    /// <summary>The way on, in the panel.</summary>
    internal bool HasCross => Options?.showCloseButton == true;

    public void OnClickContinueButton()
    {
        if (Options?.buttonClickCallback is { } callback)
            callback(this);
        else
            Close();
    }

    public override void OnClickCloseButton()
    {
        base.OnClickCloseButton();
        CloseButton?.IsVisible = false;
    }

    public override void Close()
    {
        if (!IsWindowCloseCalled() && Options is { animateDealerOut: true }) Run(() => Move(_character, _aside, SecondsToLeave));
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Speaker = Util.CreateInstance(R.data.dealer.Dealer, _character);
        Speaker.BeHimself();
    }

    protected override void _SetOptions(DealerMessageWindowOptions options)
    {
        CloseButton?.IsVisible = options.showCloseButton;
        foreach (var position in new[] { "full_height", "full_height_cards" }) Classes.Set(position, options.characterPosition == position);
        Pose.Of(_character).Position = default;
        if (options.animateDealerIn) Run(_Enter);
        SoundController.instance.Play("dialog_appear");
        SoundController.instance.Play("window_success");
    }

    Task _Enter()
    {
        Pose.Of(_character).Position = _aside;
        _character.Opacity = 0;
        return Task.WhenAll(Move(_character, default, SecondsToEnter), Fade(_character, 1, SecondsToEnter / 2));
    }
}
