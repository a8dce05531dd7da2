using Avalonia.Controls;

namespace Quillmoor.Table;

/// <param name="message">May hold markup.</param>
public sealed record PokerEventTickerOptions(string message) : BaseComponentOptions;

/// <summary>Tells the last event at the table in one line, for a while. A press on it opens the whole story.</summary>
public sealed class PokerEventTickerCtrl : BaseComponent<PokerEventTickerOptions>
{
    const double SecondsShown = 10;

    [Part] readonly Button _button = null!;
    [Part] readonly TextBlock _label = null!;

    int _showing;

    public void Close()
    {
        _showing++;
        IsHitTestVisible = false;
        Run(() => Fade(this, 0, 0.2));
    }

    protected override void OnCreated()
    {
        IsHitTestVisible = false;
        _button.Click += (_, _) => UIController.ShowPokerRoomEventsWindow("events");
    }

    protected override void _SetOptions(PokerEventTickerOptions options)
    {
        var showing = ++_showing;
        // the room at the end: a text of exactly so many dots would be cut. It never makes a line of its own
        RichText.Show(_label, $"{options.message.Replace('\n', ' ')}\u00A0");
        IsHitTestVisible = true;
        Run(async () =>
        {
            await Fade(this, 1, 0.15);
            await Wait(SecondsShown);
            if (showing == _showing) Close();
        });
    }
}
