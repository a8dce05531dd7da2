/*
 * Fills one row of a showdown's player list and leads to the table of that player. What the row
 * shows depends on the showdown's status: chips while it goes on, the reward once it has ended,
 * nothing when it is cancelled.
 */
using Avalonia.Controls;
using Quillmoor.Table.Model;
using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

/// <param name="showdown">The showdown.</param>
/// <param name="showdownMember">The player.</param>
/// <param name="rank">His rank at this moment, 0 for who has not joined.</param>
public sealed record ShowdownPlayerGroupItemOptions(Showdown showdown, ShowdownMember showdownMember, int rank) : BaseComponentOptions;

/// <summary>A player of a showdown: what he has, or what he has won, and the way to his table.</summary>
public sealed class ShowdownPlayerGroupItemCtrl : DataListItemCtrl<ShowdownPlayerGroupItemOptions>
{
    [Part] readonly RankRow _place = null!;
    [Part] readonly Button _visitRoomBtn = null!;

    public void OnClickVisitRoomButton()
    {
        if (Item is not { showdownMember.roomId: { Length: > 0 } roomId, showdown: var showdown }) return;
        // Whoever is already at that table is only told so, and the window stays open.
        if (OpenTable.instance?.RoomId == roomId)
        {
            UIController.Flier(Term("flier/currently_on_same_table"));
            return;
        }
        Up<ClosableWindowCtrl>()?.Close();
        var table = new PokerRoomOptions { roomId = roomId, tableId = showdown.GetShowdownTableItemConf()?.itemId ?? -1 };
        UIController.ShowPokerRoom(table, forceQuitRoom: false);
    }

    protected override void OnCreated() => _visitRoomBtn.Click += (_, _) => OnClickVisitRoomButton();

    protected override void _SetOptions(ShowdownPlayerGroupItemOptions item)
    {
        var (member, status) = (item.showdownMember, item.showdown.ShowdownInfo.status);
        var amount = status switch { Ended => member.rewardChips, Cancelled => 0, _ => member.showdownChips };
        // Ranks show only while running or ended. With an amount of 0, rank 5 gets a dash and rank
        // 0 an empty text.
        var rank = status is Running or Ended ? item.rank : 0;
        _place.Show(member.userId, rank, amount > 0 ? Util.FormatNumber(amount) : rank > 0 ? "–" : "");
        // Both statuses need a room and a player other than the user himself.
        _visitRoomBtn.IsVisible = status is Seating or Running && member.roomId.Length > 0 && member.userId != User.instance.userId;
    }
}
