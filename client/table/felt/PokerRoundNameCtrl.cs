using Avalonia.Controls;
using Quillmoor.Table.Panels;

namespace Quillmoor.Table.Felt;

/// <param name="Round">0 before the flop, 3 on the river.</param>
public sealed record PokerRoundNameOptions(int Round) : BaseComponentOptions;

/// <summary>Names the betting round that begins, for a moment.</summary>
public sealed class PokerRoundNameCtrl : BaseComponent<PokerRoundNameOptions>
{
    const double SecondsShown = 3;

    [Part] readonly TextBlock _name = null!;

    int _showing;

    public string RoundName => _name.Text ?? "";

    public void Hide()
    {
        _showing++;
        Run(() => Fade(this, 0, 0.2));
    }

    protected override void _SetOptions(PokerRoundNameOptions options)
    {
        var showing = ++_showing;
        _name.Text = RoomActionData.NameOfRound(options.Round);
        SoundController.instance.Play("woosh_quick");
        Run(async () =>
        {
            await Fade(this, 1, 0.2);
            await Wait(SecondsShown);
            if (showing != _showing) return; // a later round keeps its own time
            SoundController.instance.Play("woosh_quick");
            await Fade(this, 0, 0.3);
        });
    }
}
