/*
 * Turns moments at the table into analytics events: waiting for a hand, leaving, resyncing,
 * repeated cards, and the end of a hand or showdown. The wait starts when the viewer sits without
 * playing or the table lacks players, and is closed by the next hand or by leaving. TrackHand also
 * decides whether this client speaks for the table, and TrackShowdown relies on that decision, so
 * it must run first. The remembered cards are static and thus shared by successive tables, until a
 * join with another user or room clears them.
 */
using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table.Model;
using Quillmoor.Table.Replays;

namespace Quillmoor.Table.Live;

// What is reported of the time at the table.
partial class LiveTable
{
    /// <summary>They outlive the window, as the history of the hands does.</summary>
    static readonly List<(int First, int Second)> _handCards = [];

    /// <summary>
    /// Set anew by each TrackHand that finds a room; false until then, so a viewer who has seen no
    /// hand end reports no showdown.
    /// </summary>
    bool _isReporter;

    /// <summary>Where the viewer waits for a hand, and since when.</summary>
    (int Seat, double Since)? _wait;

    /// <summary>
    /// Starting again overwrites a wait that is still open, so only the time since the latest start
    /// is counted.
    /// </summary>
    void _StartWaitingTime(int seatId) => _wait = (seatId, Math.Floor(User.Now));

    void _TriggerWaitingTimeEvent(string action)
    {
        if (table.tableConf is null || _wait is not { } wait) return;
        // Cleared before sending, so that a wait closed by a new hand isn't reported again on
        // leaving.
        _wait = null;
        // Both ends are whole seconds: a wait from 100.9 to 112.2 counts as 112 - 100 = 12.
        var idleTime = Math.Floor(User.Now) - wait.Since;
        Analytics.TrackCustom("table_waiting_time",
            new() { ["action"] = action },
            new() { ["idle_time"] = idleTime, ["joined_position"] = wait.Seat },
            includeABTests: true, includeUserdata: true, includeActiveTournamentData: true, tableItemConf: table.tableConf);
    }

    void _TrackLeave(JsonArray? moneyLog)
    {
        Analytics.TriggerLeaveRoomEvent(table.tableConf);
        _TriggerWaitingTimeEvent("leave");
        Analytics.TrackSourceSinkUserLogData(moneyLog, table.tableConf?.name);
    }

    static void _TrackResync(string reason) => Analytics.TrackCustom("resync_room_data", new() { ["src"] = reason }, new()
    {
        ["time_since_app_focus"] = Main.instance?.GetTimeSinceLastApplicatinFocus() ?? 0,
        ["time_since_app_start"] = GameClock.Main.Real.Now.TotalSeconds,
    }, includeVersion: true, includePlatform: true, includeLocalisaion: true, includeABTests: true,
        includeUserdata: true, includeGamePlayTime: true);

    /// <summary>Reports cards that come again within three hands: players write about nothing more often.</summary>
    void _TrackDealtCards()
    {
        // Matches exactly two cards; with any other number nothing is reported or remembered.
        if (_Room?.data.game.viewerCards.list is not [var first, var second]) return;
        foreach (var repeated in RepeatedCards.Find((first, second), _handCards))
        {
            Analytics.TrackCustom(repeated.IsSame ? "same_cards_repeat" : "similar_cards_repeat", null, new()
            {
                ["card_1"] = first, ["card_2"] = second,
                ["prev_card_1"] = repeated.Before.First, ["prev_card_2"] = repeated.Before.Second,
                ["hand_gap"] = repeated.HandGap,
            }, includePlatform: true, includeLocalisaion: true, includeABTests: true, includeUserdata: true, includeGamePlayTime: true);
        }
        // Added only after the search, or the hand would be found as a repeat of itself. The
        // newest stands first.
        _handCards.Insert(0, (first, second));
        // One hand is added per call, so dropping the single entry past the limit, the oldest, is
        // enough.
        if (_handCards.Count > RepeatedCards.HandsCompared) _handCards.RemoveAt(RepeatedCards.HandsCompared);
    }

    /// <summary>Reports how a hand has ended. Of all who play, the one on the lowest seat does it for the table.</summary>
    internal void TrackHand(HandEnded ended)
    {
        if (_Room is not { data: var data }) return;
        var seats = ended.Users.ToDictionary(seat => seat.Key, seat => new PokerRoom.SeatInfo { userId = seat.Value });
        static bool IsHuman(PokerRoom.SeatInfo? seat) => seat is not null && !seat.IsNPC() && !seat.IsAPC();
        // With an NPC on seat 2 and people on seats 4 and 6, the client of the user on seat 4
        // reports. Without any human the default pair gives null.
        var reporter = seats.OrderBy(seat => seat.Key).FirstOrDefault(seat => IsHuman(seat.Value)).Value?.userId;
        _isReporter = reporter == User.instance.userId;
        if (!_isReporter) return;

        PokerRoom.WinnerData[] people = [.. ended.Winners.Where(winner => IsHuman(seats.GetValueOrDefault(winner.seatId)))];
        // A winner whose seat isn't among the hand's users, or who is an APC, counts neither here
        // nor among the people.
        PokerRoom.WinnerData[] house = [.. ended.Winners.Where(winner => seats.GetValueOrDefault(winner.seatId)?.IsNPC() == true)];
        // Only the first winner is looked at: he needs a hand above 0 and open cards, otherwise
        // the hand is reported as "all_fold". This also guards the access to Winners[0] below.
        var isShown = ended.Winners is [{ handId: > 0 } first, ..] && ended.OpenCards.ContainsKey(first.seatId);
        var figures = new Dictionary<string, double>
        {
            ["winc_u"] = people.Length, ["win_u"] = people.Sum(winner => winner.totalWinnings),
            ["winc_n"] = house.Length, ["win_n"] = house.Sum(winner => winner.totalWinnings),
            ["rake"] = ended.Rakes.Sum(),
            ["pc_u"] = data.game.realPlayerCount, ["pc_n"] = data.game.npcCount,
            ["tpotc"] = data.game.livePots.list.Count, ["tpotv"] = data.game.livePots.GetTotalPot(),
            ["allina"] = data.game.players.IsAllPlayersAllIn() ? 1 : 0,
            ["td"] = Math.Floor(User.Now) - data.game.timeStart,
            ["jb_c"] = data.game.joinBlinds?.Length ?? 0,
        };
        // These two counts are sent only while a tournament is active; otherwise their keys are
        // absent, not zero.
        if (Analytics.GetActiveTournament?.Invoke() is not null)
            (figures["sip_c"], figures["scln_c"]) = (data.game.sameIPCount, data.game.sameClanCount);
        var texts = new Dictionary<string, string?> { ["winh"] = isShown ? table.NameOfHand(ended.Winners[0].handId) : "all_fold" };
        if (ended.Told.Text("rpid") is { } record) texts["rpid"] = record;
        Analytics.TrackCustom("eoh_stats", texts, figures, includeABTests: false, tableItemConf: table.tableConf);
    }

    /// <summary>Reports a showdown that has ended while its table is open; the player who has reported the last hand does it.</summary>
    internal void TrackShowdown(Showdown showdown)
    {
        var info = showdown.ShowdownInfo;
        if (!_isReporter || info.status != ShowdownInfo.Ended) return;
        Analytics.TrackCustom("eoh_shdw_stats", new() { ["type"] = info.itemConf?.name }, new()
        {
            ["pc"] = info.playerPaticipatedCount, ["apc"] = showdown.GetAutomatedPlayerCount(),
            ["td"] = info.GetTimeDuration(), ["l"] = showdown.ShowdownStats.level,
        }, includeABTests: false, tableItemConf: table.tableConf);
    }

    /// <summary>Another table or another player: nothing of the former hands concerns him.</summary>
    static void _ForgetHands()
    {
        HandHistory.Forget();
        _handCards.Clear();
    }
}
