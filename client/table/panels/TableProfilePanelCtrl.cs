/*
 * Shows the taken seats and the blinds of the open table, read anew when options are set and after
 * the events that _OnTableEvent lets through.
 */
using Avalonia.Controls;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

public sealed record TableProfilePanelOptions : WidgetItemOptions;

/// <summary>How many sit at the open table, and what a hand costs there.</summary>
public sealed class TableProfilePanelCtrl : WidgetItemCtrl<TableProfilePanelOptions>
{
    [Part] readonly TextBlock _players = null!;
    [Part] readonly TextBlock _blinds = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.instance?.OnEventShown, _OnTableEvent);

    protected override void _SetOptions(TableProfilePanelOptions options) => _ShowTable();

    void _OnTableEvent(TableEvent happened)
    {
        // Other events, such as a new turn, don't redraw the two texts.
        if (happened is Joined or Left or TermsChanged) _ShowTable();
    }

    void _ShowTable()
    {
        // Both the room and its poker configuration are needed; without them the old texts stay.
        if (PokerRoomCtrl.instance is not { room: { } room, tableConf.pokerTableInfo: { } info }) return;
        _players.Text = Term("room/seats_taken", ("taken", $"{room.data.seats.list.Count}"), ("seats", $"{info.maxPlayerCount}"));
        _blinds.Text = PokerRoomCtrl.DescribeBlinds(Blinds.Of(info, room));
    }
}
