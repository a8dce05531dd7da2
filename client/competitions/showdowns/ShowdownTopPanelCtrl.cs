/*
 * Heads a showdown's page with its prize pool, table colour, figures and one button, whose meaning
 * follows from the player's situation. A seat at another table comes first and makes it a way
 * back; otherwise ShowdownEntry decides between signing up, joining and rejoining. Drawing and
 * clicking each work this out afresh, so both must keep the same order of precedence.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Model;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownTopPanelCtrlOptions : WidgetItemOptions
{
    public string showdownId { get; init; } = "";
}

/// <summary>The prize pool, the figures and the button to sign up, join or join again.</summary>
public sealed class ShowdownTopPanelCtrl : WidgetItemCtrl<ShowdownTopPanelCtrlOptions>
{
    [Part] readonly TableArt _table = null!;
    [Part] readonly Amount _prizePool = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly TextBlock _showdownPlayerStats = null!;
    [Part] readonly ShowdownStatsPanelCtrl _figures = null!;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownId);

    /// <summary>The table at which the player has a seat, when he is elsewhere.</summary>
    string? _SeatElsewhere
    {
        get
        {
            // Only a live showdown counts, and only a player who is not out and has a room.
            if (_Showdown is not { ShowdownInfo.IsLive: true, viewer: { IsOut: false, roomId: { Length: > 0 } own } }) return null;
            // With no table open the comparison is with null, so his own room counts as elsewhere.
            return own != OpenTable.instance?.RoomId ? own : null;
        }
    }

    public void OnClickJoinBtn()
    {
        if (_Showdown is not { } showdown) return;
        // Has to precede the switch, so that a seated player is led back and does not enter again.
        if (_SeatElsewhere is { } own)
        {
            UIController.ShowPokerRoom(new PokerRoomOptions { roomId = own, tableId = -1, src = "showdown" }, forceQuitRoom: false);
            return;
        }
        switch (ShowdownEntry.Of(showdown, User.instance.userId).Way)
        {
            case EntryWay.SignUp:
                // Disabled until the answer comes, so that a second click cannot send another
                // request.
                _joinButton.IsEnabled = false;
                ShowdownManager.instance.SignUpShowdown(showdown.showdownId, isDone =>
                {
                    // The panel may be gone by the time the answer arrives.
                    if (IsDestroyed) return;
                    // Enabled again after a failure as well, so that the player can retry.
                    _joinButton.IsEnabled = true;
                    if (isDone) UIController.Flier(Term("flier/showdown_signed_up"));
                    _Render();
                });
                break;
            case EntryWay.Join or EntryWay.Rejoin: ShowdownManager.instance.JoinShowdown(showdown.showdownId); break;
        }
    }

    protected override void OnCreated() => _joinButton.Click += (_, _) => OnClickJoinBtn();

    protected override void _SetOptions(ShowdownTopPanelCtrlOptions options)
    {
        Follow(_Showdown?.Changed, _Render);
        // The tick is followed only if the showdown is open when the options are set; otherwise
        // just its changes redraw the panel.
        if (_Showdown?.IsOpen() == true) Follow(Main.instance?.Second, _Render);
        _figures.SetOptions(new ShowdownStatsPanelOptions(options.showdownId));
        _Render();
    }

    void _Render()
    {
        if (_Showdown is not { } showdown) return;
        _prizePool.Text = showdown.GetPrizePoolStats();
        if (showdown.GetShowdownTableItemConf()?.pokerTableInfo is { } rules)
        {
            _table.Felt = rules.tableColorCenter;
            // Set at each drawing, since the lines below may clear it: once signing up gives way
            // to joining, the buy-in appears again.
            _joinButton.Tag = Term("show_down/table_info", ("maxBuyIn", Util.FormatChips(rules.maxBuyIn)));
        }
        var entry = ShowdownEntry.Of(showdown, User.instance.userId);
        if (entry.Way == EntryWay.SignUp) _joinButton.Tag = null; // it costs nothing yet
        var isElsewhere = _SeatElsewhere is not null;
        if (isElsewhere) _joinButton.Tag = null;
        _joinButton.IsVisible = isElsewhere || entry.Way != EntryWay.None;
        // Either the button or the plain text is visible, never both. They get the same words, so
        // a reason for not entering shows where the button would be.
        _showdownPlayerStats.IsVisible = !_joinButton.IsVisible;
        var text = isElsewhere ? Term("show_down/back_to_table") : entry.Term is null ? "" : Term(entry.Term);
        (_joinButton.Content, _showdownPlayerStats.Text) = (text, text);
    }
}
