/*
 * Runs tables that are entered by invite code: opening one, admitting guests, inviting others and
 * changing the host's settings. The constructor registers three handlers with the server's API,
 * while Enter is static and gets the room from its caller. The rooms hold code, host and switches;
 * each player's Info keeps the code of the table he opened under "lptinvccr" and of the one he
 * joined under "lptinvcjn".
 */
using System.Security.Cryptography;

namespace Quillmoor.Server.Poker;

/// <summary>Tables that open with a code only.</summary>
sealed class PrivateTablesApi
{
    // Without letters and digits that look alike.
    const string CodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    readonly GameServer _server;
    readonly Rooms _rooms;

    public PrivateTablesApi(GameServer server, Rooms rooms)
    {
        _server = server;
        _rooms = rooms;
        server.Api.Add("private_room/get_invite_info", _InviteInfo);
        server.Api.Add("private_room/invite_user", _Invite);
        server.Api.Add("private_room/update_settings", _Change);
    }

    /// <summary>
    /// Six draws from 32 signs give 32^6, about 1.07 billion codes, from a cryptographic generator
    /// so that they can't be foretold.
    /// </summary>
    public static string MakeCode() => RandomNumberGenerator.GetString(CodeLetters, 6);

    /// <summary>Opens a private table for its host, or lets a guest in who knows the code.</summary>
    /// <returns>A refusal, or null when the room is there and open for the caller.</returns>
    public static Reply? Enter(GameServer server, Rooms rooms, Call call, TableItem table, ref Room? room)
    {
        // With no room yet the caller becomes host, and the new room goes back to him through the
        // ref parameter.
        if (room is null)
        {
            if (call.Text("rmid") != "") return Reply.Error("pinvrmnf"); // the one that he has seen is closed
            if (server.Players.LevelOf(call.User) < server.Catalogue.Number("PVTTCML")) return Reply.Error("pvtcr_PVTTCML");
            // A closing table doesn't count, so a host can open the next one during the last hand;
            // _Change has to choose between the two.
            if (rooms.All.Any(r => r.IsOpenTableOf(call.User) && !r.IsClosing)) return Reply.Error("lptinvccr_exists");
            room = rooms.Open(table, call.User);
            server.Players.Set(call.User, Part.Info, "lptinvccr", room.InviteCode);
            return null;
        }
        // The code is tried only for a caller who may not enter already.
        if (!room.MayEnter(call.User) && !room.TryEnter(call.User, call.Text("invcd"))) return Reply.Error("rmjn_invcd");
        if (room.Host != call.User) server.Players.Set(call.User, Part.Info, "lptinvcjn", room.InviteCode);
        return null;
    }

    Reply _InviteInfo(Call call)
    {
        // Codes hold capitals and digits only and are compared exactly, so " ab2cd3 " has to
        // become "AB2CD3" first.
        var code = call.Text("invcd").Trim().ToUpperInvariant();
        if (code == "" || _rooms.All.FirstOrDefault(r => r.InviteCode == code) is not { } room)
        {
            // No room has this code any more, so the caller's entries that still hold it are
            // emptied; other codes stay.
            foreach (var key in new[] { "lptinvccr", "lptinvcjn" }.Where(k => code != "" && _server.Players.Info(call.User, k) == code))
                _server.Players.Set(call.User, Part.Info, key, "");
            return Reply.Error("pinvrmnf");
        }
        room.TryEnter(call.User, code);
        return RoomsApi.Show(room, call.User);
    }

    Reply _Invite(Call call)
    {
        bool PlaysAt(Room r) => r.Table.IsPrivate && r.InviteCode != "" && r.MayEnter(call.User) && r.SeatOf(call.User) is not null;
        if (_rooms.All.FirstOrDefault(PlaysAt) is not { } room) return Reply.Error("pstlptinvccrnf");
        if (room.Host != call.User && !room.MayAllInvite) return Reply.Error("psthstuid");
        var guest = call.Text("uid");
        return _rooms.Invite(call.User, guest, room, () =>
        {
            var invitation = new JsonObject
            {
                ["t"] = "pvtrminv", ["u"] = call.User, ["tbid"] = room.Table.Item.IdText, ["invcd"] = room.InviteCode,
            };
            // A JSON node can have only one parent, so the notice gets a copy of its own.
            _server.Feeds.Notices.Add(guest, call.User, invitation.DeepClone().AsObject());
            _server.Events.Show(guest, call.User, invitation);
        });
    }

    Reply _Change(Call call)
    {
        // The last hand of one may still be played while the next is open.
        if (_rooms.All.Where(r => r.IsOpenTableOf(call.User)).MinBy(r => r.IsClosing) is not { } room)
            return Reply.Error(_rooms.OfPlayer(call.User)?.Table.IsPrivate == true ? "psthstuid" : "pstlptinvccrnf");
        var isOn = call.Text("value") == "1";
        switch (call.Text("key"))
        {
            case "invall":
                room.MayAllInvite = isOn;
                break;
            case "clneoh":
                room.IsClosing = isOn;
                break;
            default:
                // Returns before TellSettings, so an unknown key changes nothing and announces
                // nothing.
                return Reply.Error("inbi");
        }
        room.TellSettings();
        return Reply.Ok();
    }
}
