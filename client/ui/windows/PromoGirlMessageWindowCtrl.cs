namespace Quillmoor.Ui.Windows;

public sealed record PromoGirlMessageWindowOptions : DealerMessageWindowOptions
{
    /// <summary>Seconds until the window closes by itself; -1 for never, 0 to show none at all.</summary>
    public int autoCloseTimeout { get; init; } = -1;
    /// <summary>The catalogue item of the table whose colours the character wears.</summary>
    public JsonNode? tableConf { get; init; }
}

/// <summary>A dealer's message that can close itself.</summary>
public sealed class PromoGirlMessageWindowCtrl : DealerMessageWindowCtrl
{
    const double SecondsToCalmDown = 0.2;

    protected override void _SetOptions(DealerMessageWindowOptions options)
    {
        var seconds = (options as PromoGirlMessageWindowOptions)?.autoCloseTimeout ?? -1;
        if (seconds == 0)
        {
            OnClickCloseButton();
            return;
        }
        base._SetOptions(options);
        if (seconds > 0) Run(() => _CloseLater(options, seconds));
    }

    async Task _CloseLater(DealerMessageWindowOptions options, int seconds)
    {
        await Wait(seconds + SecondsToCalmDown);
        if (GetOptions() == options) OnClickCloseButton();
    }
}
