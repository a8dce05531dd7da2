using Quillmoor.Art;

namespace Quillmoor.Ui.Messages;

public sealed record PromoGirlMessageWindowOptions : DealerMessageWindowOptions
{
    /// <summary>Seconds until the window closes by itself; -1 for never, 0 to show none at all.</summary>
    public int autoCloseTimeout { get; init; } = -1;
    /// <summary>The table whose cloth lights the scene.</summary>
    public Items.ItemConf? tableConf { get; init; }
}

/// <summary>The dealer claps for what he tells, in the light of a table. It can close itself.</summary>
public sealed class PromoGirlMessageWindowCtrl : DealerMessageWindowCtrl
{
    const double SecondsToCalmDown = 0.2;

    [Part] readonly TableLightArt _light = null!;

    protected override void _SetOptions(DealerMessageWindowOptions options)
    {
        var seconds = (options as PromoGirlMessageWindowOptions)?.autoCloseTimeout ?? -1;
        if (seconds == 0)
        {
            OnClickCloseButton();
            return;
        }
        base._SetOptions(options);
        _light.IsVisible = (options as PromoGirlMessageWindowOptions)?.tableConf?.pokerTableInfo is not null;
        if (_light.IsVisible) FeltArt.SetFelt(_light, ((PromoGirlMessageWindowOptions)options).tableConf!.pokerTableInfo!.tableColorCenter);
        Run(Speaker.Clap);
        if (seconds > 0) Run(() => _CloseLater(options, seconds));
    }

    async Task _CloseLater(DealerMessageWindowOptions options, int seconds)
    {
        await Wait(seconds);
        Speaker.IdleAll();
        await Wait(SecondsToCalmDown);
        if (GetOptions() == options) OnClickCloseButton();
    }
}
