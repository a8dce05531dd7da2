/*
 * Shows the last big win on a machine and keeps its age up to date. Setting the options asks the
 * server; the answer goes to _RenderWinnerData, which fetches the winner and only then fills the
 * parts. _win holds what is shown and is null until the first winner has come.
 */
using Avalonia.Controls;

namespace Quillmoor.Rewards.Machines;

public sealed record CasinoMachineWinnerOptions(CasinoMachine Machine) : WidgetItemOptions;

/// <summary>Who last won much on a machine. His face leads to his profile, the cup to all who have won.</summary>
public sealed class CasinoMachineWinnerCtrl : WidgetItemCtrl<CasinoMachineWinnerOptions>
{
    /// <summary>A newer win is told when its own player has seen it.</summary>
    const double SecondsToWait = 20;

    [Part] readonly ProfileButtonCtrl _profileButton = null!;
    [Part] readonly Button _winnersButton = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _playerDetails = null!;
    [Part] readonly Amount _chipsWon = null!;

    (long At, bool IsJackpot)? _win;

    protected override void OnCreated()
    {
        _winnersButton.Click += (_, _) => UIController.ShowMachineWinners(Options!.Machine);
        Follow(Main.instance?.Second, _ShowAge);
    }

    protected override void _SetOptions(CasinoMachineWinnerOptions options)
    {
        // Hidden until there is a winner; when options are set again, the old one stays in sight
        // while the answer is on its way.
        IsVisible = _win is not null;
        IO.Api("casinogames/get_last_winner", new() { ["mid"] = $"{options.Machine.Item.itemId}" }, reply =>
        {
            if (!IsDestroyed && reply.json?["lwu"] is JsonObject win) _RenderWinnerData(win);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 });
    }

    void _RenderWinnerData(JsonObject win)
    {
        var at = win.Long("t", 0);
        // A win 5 seconds old doesn't replace the one shown, but one 20 seconds old does. The
        // first is shown whatever its age.
        if (_win is not null && User.Now - at < SecondsToWait) return;
        UserStore.instance.GetOrFetchUser(win.Text("uid", ""), winner =>
        {
            // The user may come after the widget has gone. Without one, the former winner stays
            // complete, as _win is set only below.
            if (IsDestroyed || winner is null) return;
            _win = (at, Items.instance.GetItem((int)win.Long("iid", 0))?.name == SpinResult.JackpotItem);
            _playerDetails.Text = winner.info.name;
            _ShowAge();
            _chipsWon.Text = $"{win["dbup"].Long("c", 0):N0}";
            _profileButton.SetUser(winner);
            IsVisible = true;
        });
    }

    void _ShowAge()
    {
        if (_win is not var (at, isJackpot)) return;
        var time = Util.TimeAgo(at);
        _title.Text = isJackpot ? Term("slot/last_jackpot", ("time", time)) : time;
    }
}
