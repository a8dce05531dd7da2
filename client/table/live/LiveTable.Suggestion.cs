/*
 * Runs a countdown while the viewer waits for others, then lets the dealer offer other tables.
 * Joining a room, and players coming or going, start it afresh; a new hand ends it. The table's
 * tick drives it and opens the message when the count is over.
 */
namespace Quillmoor.Table.Live;

// The dealer points a player who waits alone to other tables.
partial class LiveTable
{
    TableSuggestion? _suggestion;

    /// <summary>Counts until the dealer suggests another table, if the viewer waits for others.</summary>
    void _StartTableSuggestion()
    {
        _suggestion ??= new TableSuggestion(Items.instance.GetGameConfig("STLMT", 5));
        // Ended before the checks, so that a count already running also stops when the viewer no
        // longer waits.
        _suggestion.End();
        if (_Room is not { data: var data } room || _Terms is not { } terms) return;
        var isWaiting = TableSuggestion.IsFitting(table.gameMode, terms.isPrivateTable, data.seats.viewerSeatId >= 0,
            room.info.IsSitNGoActive(), data.GetTotalPlayersCount(), terms.maxPlayerCount);
        if (!isWaiting) return;
        // Sit-and-go tables have a delay of their own, read anew at each start.
        var seconds = Items.instance.GetGameConfig(table.gameMode == PokerLobbyGameTypes.SitNGO ? "STLTS" : "STLT", 5);
        _suggestion.Start(seconds);
    }

    void _EndTableSuggestion() => _suggestion?.End();

    void _TickTableSuggestion()
    {
        if (_suggestion?.Tick() == true) table.Run(() => _SuggestTables(_suggestion.Shown));
    }

    async Task _SuggestTables(int count)
    {
        Analytics.TrackCustom("show_active_tables", new() { ["action"] = $"auto_popup_{count}" }, null, includeABTests: true);
        var answer = await table.ShowMessage(Term("confirm/move_to_another_table"), stays: true, Term("common/show_tables"));
        // Only a refusal starts the count again; any other end without acceptance leaves it
        // stopped until the next start.
        if (answer == MessageEnd.Declined) _StartTableSuggestion(); // he may think again
        if (answer != MessageEnd.Taken) return;
        Analytics.TrackCustom("show_active_tables", new() { ["action"] = $"auto_popup_clicked_{count}" }, null, includeABTests: true);
        UIController.ShowOtherTableSuggestions();
    }
}
