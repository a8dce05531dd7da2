/*
 * Decides what a press on an event's button opens. OnClickActionButton switches on the action code
 * of the event's line and reads the details, such as a club or room id, from the facts of the
 * entry. Rooms and replays go through _Visit and _Replay, which _ReplayOrVisit shares once the
 * player has chosen between them. A code without a case does nothing.
 */
using Quillmoor.Table;
using Quillmoor.Table.Model;

namespace Quillmoor.Social;

// Where the button of an event leads.
partial class EventItemCtrl
{
    /// <summary>Leads to where the event has happened, or to who did it.</summary>
    public void OnClickActionButton()
    {
        // An entry without facts gets an empty object, so every Fact below is simply null.
        var facts = Item?.Facts ?? [];
        string? Fact(string key) => facts.Text(key);
        // The order of the cases matters: a case with a condition must stand before the plain one
        // for the same code. The player's own "ach" opens his achievements, while that of somebody
        // else falls through to the author's profile.
        switch (_Event.Line?.Action)
        {
            case "clr" or "clra" or "clkon" or "clrc" or "clmj": _ShowClan("members"); break;
            case "clmsg": _ShowClan("chat"); break;
            case "clcmt": _ShowClan("wall"); break;
            case "clcgl": _ShowClan("events"); break;
            case "trnmclrw" or "cllvr": UIController.ShowClanStakes(); break;
            case "cmt": UIController.ShowProfile(User.instance, "wall"); break;
            case "ach" when Item?.Author == User.instance.userId:
                CloseMetroWindow();
                UIController.ShowAchievementWindowNew();
                break;
            case "prrpg" or "bh" or "bw" or "pl" or "lu" or "j" or "ach":
                if (UserStore.instance.GetUser(Item?.Author) is { } person) UIController.ShowProfile(person, "wall");
                break;
            case "lbrw": UIController.ShowLeaderboardWindowNew("rewards", "wc", "today"); break;
            case "trnmwlrw" or "trnmdvrw": UIController.ShowTournamentWindow("rewards"); break;
            case "shdw_rw": UIController.ShowShowDownRewardMetroWindow(); break;
            case "rfrr" or "mobgft": UIController.ShowBuddiesWindow("gifts"); break;
            case "mra" or "fra": UIController.ShowBuddiesWindow("buddies"); break;
            case "fri": UIController.ShowBuddiesWindow("invite"); break;
            case "replay" or "sitngorw": _Replay(); break;
            case "game_stats": UIController.ShowPokerRoomStats(Fact("rpid"), -1, ""); break;
            case "replay_or_visit": Run(_ReplayOrVisit); break;
            // Only an invitation to the very room that is open ends in a flier. Without a "rmid",
            // or with another room open, the next case makes the visit.
            case "rminv" when Fact("rmid") is { } room && PokerRoomCtrl.instance?.room?.roomId == room:
                UIController.Flier(Term("flier/already_on_same_table"));
                break;
            case "rminv": _Visit(-1); break;
            case "pvtrminv":
                CloseMetroWindow();
                UIController.ShowPrivateLobbyWindow(Fact("invcd"));
                break;
            // A missing or empty club id is refused first, with its own words; the next case would
            // otherwise take it for a foreign club.
            case "clfh" or "clfhcl" or "clfhy" when Fact("clid") is not { Length: > 0 }: _Refuse("alert/free_hit_not_valid"); break;
            case "clfh" or "clfhcl" or "clfhy" when Fact("clid") != User.instance.info.clanId: _Refuse("alert/clfhcl"); break;
        }

        void _ShowClan(string tab)
        {
            // Without a club id there is no page to show, and the press does nothing.
            if (Fact("clid") is { Length: > 0 } clan) UIController.ShowClanPage(clan, tab);
        }
    }

    static void _Refuse(string term) => UIController.Alert(Term("common/oops"), Term(term));

    async Task _ReplayOrVisit()
    {
        // Both are taken before the question is asked, because the list can give this row another
        // entry while the player thinks. A missing "tbid" becomes -1, the value that an invitation
        // to a room passes too.
        var (entry, table) = (Item, Item?.Facts.Long("tbid") ?? -1);
        string[] answers = [Term("common/cancel"), Term("confirm/replay_game"), Term("confirm/visit_table")];
        var answer = await this.Choose(Term("common/confirm"), "", answers);
        if (Item != entry) return; // the row shows something else by now
        // The answer is the place in the array above: 0 is cancel and leads nowhere. _Replay and
        // _Visit read Item again, which is right only because the check has just shown it to be
        // the same entry.
        if (answer == 1) _Replay();
        if (answer == 2) _Visit((int)table);
    }

    void _Visit(int tableId)
    {
        // The room is read before the window closes, so that it doesn't depend on what closing
        // does to this row.
        var room = Item?.Facts.Text("rmid");
        CloseMetroWindow();
        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = tableId, roomId = room, src = "event" }, forceQuitRoom: false);
    }

    void _Replay() => UIController.ShowPokerRoomReplay(Item?.Facts.Text("rpid"), -1, "", askedIn: this);
}
