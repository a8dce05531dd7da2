/*
 * Reports what the player does at tables and in clubs, from the server's answers. Table handlers
 * take the table of an event from OpenTable, from an item of the answer or from a showdown. Club
 * handlers get their figures from _FiguresOf or let _TrackClans send one event per club in the
 * answer. FindShowdown and GetSelectedCostumes are delegates on Analytics that may be unset, so
 * what depends on them is then left out or replaced by a default.
 */
using System.Globalization;

namespace Quillmoor.Telemetry;

// What has happened at tables and in clubs.
partial class ReplyEvents
{
    /// <summary>
    /// Null while no table is open; the event is then tracked without one.
    /// </summary>
    static Items.ItemConf? _OpenTable => OpenTable.instance?.Table;

    static void _ProcessIOResponse_TablePurchaseBuyItem(Answered answer)
    {
        if (!answer.IsDone) return;
        _Track("emoticons_used", new()
        {
            ["emoticons_name"] = answer["emoticons_name"], ["item_name"] = answer.ItemOf("iid")?.name,
        }, table: _OpenTable);
    }

    static void _ProcessIOResponse_TablePurchaseBuyGift(Answered answer)
    {
        if (!answer.IsDone || !long.TryParse(answer["totalPrice"], out var price)) return;
        // Negative because the chips leave the player: a price of 500 is counted as -500.
        Analytics.TrackSourceSink("table_gift", new() { ["c"] = -price }, answer.ItemOf("iid")?.name);
    }

    static void _ProcessIOResponse_RoomsJoin(Answered answer)
    {
        if (!answer.IsDone) return;
        var (table, settings) = (answer.ItemOf("tbid"), User.instance.settings);
        var texts = new Dictionary<string, string?> { ["src"] = answer["src"] };
        var showdown = answer["shdwid"] is { Length: > 0 } id ? id : null;
        if (showdown is not null) texts["shdw_id"] = showdown;
        // Reads the same on a computer with a decimal comma. A missing or unreadable amount gives
        // 0, which makes this a join_table_extra without numbers.
        _ = double.TryParse(answer["buyin"], NumberStyles.Float, CultureInfo.InvariantCulture, out var buyIn);
        Dictionary<string, double>? numbers = null;
        if (buyIn > 0)
        {
            // In a showdown both settings are reported as 0, whatever the player has chosen.
            numbers = new()
            {
                ["buyin"] = buyIn,
                ["auto_re_buy"] = showdown is null && settings.autoReBuyChips ? 1 : 0,
                ["auto_top_off"] = showdown is null && settings.autoTopOffChips ? 1 : 0,
            };
            // A buy-in of 2,000 at a table with a maximum of 2,000 gives "yes"; with no known
            // maximum the comparison is false and gives "no".
            if (showdown is null) texts["buy_in_max"] = buyIn >= table?.pokerTableInfo?.maxBuyIn ? "yes" : "no";
            else if (Analytics.FindShowdown?.Invoke(showdown) is { } running)
                numbers["rejoin_count"] = running.Rejoins;
        }
        Analytics.TrackCustom(buyIn > 0 ? "join_table" : "join_table_extra", texts, numbers,
            includeUserdata: true, includeActiveTournamentData: true, tableItemConf: table);
    }

    static void _ProcessIOResponse_PrivateRoomInviteUser(Answered answer)
    {
        if (!answer.IsDone || OpenTable.instance is not { RoomId: not null, Table: { } table } room) return;
        _Track("private_room_invite", new()
        {
            ["action"] = "request",
            ["invite_code"] = room.InviteCode,
            ["sender"] = User.instance.userId,
            ["reciver"] = answer["uid"],
        }, table: table);
    }

    static void _ProcessIOResponse_PrivateRoomUpdateSettings(Answered answer)
    {
        if (!answer.IsDone) return;
        var texts = new Dictionary<string, string?> { ["table_owner"] = User.instance.userId };
        var action = answer["key"] switch
        {
            "clneoh" => "close_room",
            "invall" => "invite_all",
            _ => null,
        };
        // Any other key still sends the event, but without action and value.
        if (action is not null) (texts["action"], texts["value"]) = (action, answer["value"]);
        Analytics.TrackCustom("private_table_settings", texts, tableItemConf: _OpenTable);
    }

    static void _ProcessIOResponse_TipDealer(Answered answer)
    {
        if (!answer.IsDone || answer.Json.Long("tip_amount") is not { } tip) return;
        // If no dealer is found by this name, the tip is reported with dealer -1.
        var dealer = Items.instance.GetItemByName(Analytics.GetSelectedCostumes?.Invoke()?.Dealer ?? "");
        _Track("tip_dealer", null, new() { ["amount"] = tip, ["dealer"] = dealer?.itemId ?? -1 });
    }

    static void _ProcessIOResponse_SitInSitOut(Answered answer)
    {
        if (!answer.IsDone) return;
        // Both requests end here and the path tells them apart: whatever isn't rooms/sit_out
        // counts as sitting in, with auto 0 if it can't be read.
        if (answer.Path == "rooms/sit_out") _Track("sit_out", table: _OpenTable);
        else _Track("sit_in", null, new() { ["auto"] = int.TryParse(answer["auto"], out var auto) ? auto : 0 }, _OpenTable);
    }

    static void _ProcessIOResponse_ShowdownSignUp(Answered answer)
    {
        // Without a known showdown nothing is sent, as the table of the event comes from it.
        if (answer.IsDone && answer["shdwid"] is { } id && Analytics.FindShowdown?.Invoke(id) is { } showdown)
            _Track("register_table", new() { ["shdw_id"] = id, ["src"] = "shdw_register" }, table: showdown.Table);
    }

    static void _ProcessIOResponse_ClansCreate(Answered answer)
    {
        _TrackClans(answer, "clan_create");
        // The cost is counted even if the answer has no _cldata_full, in which case _TrackClans
        // has sent no event.
        if (answer.IsDone) Analytics.TrackSourceSink("clan_create", Util.GetJsonTree(answer.Json, ["_clcr", "dbue"]) as JsonObject);
    }

    static void _ProcessIOResponse_ClanInviteRequestJoin(Answered answer)
    {
        if (!answer.IsDone || answer["clid"] is not { } id) return;
        // A club that the store doesn't find still gives an event, only without figures.
        _Track("claninvite_sent", new() { ["clan_id"] = id }, _FiguresOf(ClanStore.instance.GetClan(id)));
    }

    static void _ProcessIOResponse_ClanInviteAccept(Answered answer)
    {
        // The last object in the list is taken for the guest, and his id and level go into the
        // event of each club in the answer.
        var guest = (answer.Json["_lsui"] as JsonArray)?.OfType<JsonObject>().LastOrDefault();
        _TrackClans(answer, "claninvite_accept",
            guest is null ? [] : new() { ["invite_user_id"] = guest["uid"]?.ToString() },
            guest is null ? [] : new() { ["invite_user_level"] = guest["stats"].Long("l", 0) });
    }

    static void _ProcessIOResponse_ClanInviteReject(Answered answer)
    {
        if (!answer.IsDone || User.instance.info.clan is not { } clan) return;
        _Track("claninvite_reject", new() { ["clan_id"] = clan.clanId }, _FiguresOf(clan));
    }

    static Dictionary<string, double> _FiguresOf(ClanBase? clan) =>
        clan is null ? [] : new() { ["clan_xp"] = clan.stats.xp, ["clan_level"] = clan.stats.level };

    /// <summary>An event for each club that the answer tells all about.</summary>
    static void _TrackClans(
        Answered answer, string eventName, Dictionary<string, string?>? texts = null, Dictionary<string, double>? numbers = null)
    {
        if (!answer.IsDone || answer.Json["_cldata_full"] is not JsonArray clans) return;
        foreach (var clan in clans.OfType<JsonObject>())
        {
            // Copied for each club: in a shared dictionary, a club without stats would be sent
            // with the xp of the one before.
            var ownTexts = new Dictionary<string, string?>(texts ?? []);
            var ownNumbers = new Dictionary<string, double>(numbers ?? []);
            if (clan["clid"] is { } id) ownTexts["clan_id"] = id.ToString();
            if (clan["stats"].Long("clxp") is { } xp) ownNumbers["clan_xp"] = xp;
            if (clan["stats"].Long("cllv") is { } level) ownNumbers["clan_level"] = level;
            _Track(eventName, ownTexts, ownNumbers);
        }
    }
}
