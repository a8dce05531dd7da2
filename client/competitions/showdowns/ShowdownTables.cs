using Quillmoor.Table;
using static Quillmoor.Competitions.Showdowns.ShowdownMember;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>Adds what belongs to a showdown to the poker table that it is played at, and leads the player on when he is out.</summary>
public sealed class ShowdownTables
{
    Showdown? _showdown;

    public static ShowdownTables instance { get; } = new();

    static PokerRoomCtrl? _Table => PokerRoomCtrl.instance;

    public void Init() => PokerRoomCtrl.OnJoinPokerRoom.Listen(_OnJoin);

    /// <summary>Shows the player how a showdown has ended for him while he had no line.</summary>
    /// <param name="id">The one of his table; "" where there is none.</param>
    internal static void TellMissedEnd(string id)
    {
        if (id == "") return;
        ShowdownManager.instance.FetchShowdownData(id, isDone =>
        {
            if (!isDone || ShowdownManager.instance.GetShowdown(id) is not { viewer: { roomId: "", rank: var rank } } showdown) return;
            if (showdown.ShowdownInfo.status == ShowdownInfo.Cancelled) UIController.Flier(Term("show_down/events_shdw_cl"));
            else UIController.ShowShowdowReward(rank > 0 ? rank : -1, id);
        });
    }

    void _OnJoin()
    {
        if (_Table is not { room.info.showdownId: { Length: > 0 } id } table) return;
        if (_HasWidget(table) && _showdown?.showdownId == id) return;
        ShowdownManager.instance.FetchShowdownData(id, _ =>
        {
            if (table.IsDestroyed || _HasWidget(table)) return;
            if (ShowdownManager.instance.GetShowdown(id) is not { } showdown) return;
            _Follow(showdown);
            ShowdownManager.instance.SetCurrentShowdown(showdown);
            var widget = Util.CreateInstance(R.data.showdown.ShowdownStatsWidgetRoom, table.extras);
            widget.SetOptions(new ShowdownStatsWidgetOptions(id));
        });
    }

    static bool _HasWidget(PokerRoomCtrl table) => table.extras.Children.OfType<ShowdownStatsWidgetCtrl>().Any();

    void _Follow(Showdown showdown)
    {
        if (_showdown is { } old)
        {
            old.OnShowdownStatusUpdate.Leave(_OnStatus);
            old.OnMemberDataUpdated.Leave(_OnMember);
        }
        _showdown = showdown;
        showdown.OnShowdownStatusUpdate.Listen(_OnStatus);
        showdown.OnMemberDataUpdated.Listen(_OnMember);
    }

    void _OnStatus()
    {
        if (_showdown is not { ShowdownInfo.IsOver: true } showdown) return;
        if (_Table?.room?.info.showdownId != showdown.showdownId) return;
        _Table!.live?.TrackShowdown(showdown);
        if (showdown.ShowdownInfo.status == ShowdownInfo.Cancelled) UIController.Flier(Term("show_down/events_shdw_cl"));
        else if (showdown.viewer is { rank: 1 } winner) UIController.ShowShowdowReward(winner.rank, showdown.showdownId);
        UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
    }

    /// <summary>Somebody at this table is out: the player himself sees how it has ended for him, the others are told.</summary>
    void _OnMember(MemberNews news)
    {
        if (news.Action != "shdw_l" || news.Data.Text("rmid") != _Table?.room?.roomId) return;
        if (_showdown is not { ShowdownInfo.status: ShowdownInfo.Running or ShowdownInfo.Ended } showdown) return;
        if (showdown.GetMemberInfo(news.UserId) is not { status: OutOfChips or KnockedOut or HasLeft } member) return;
        var canRejoin = showdown.ShowdownInfo.GetReJoinTimeLimit() > 0;
        if (canRejoin && member.status == HasLeft) return; // who has left may come back
        var rank = canRejoin ? -1 : member.rank;
        if (news.UserId == User.instance.userId) UIController.ShowShowdowReward(rank, showdown.showdownId);
        else if (_Table!.IsPlayerPlayedOnLastHand(news.UserId) && UserStore.instance.GetUser(news.UserId) is { } user)
        {
            var rows = new[] { new ShowdownRewardListItemOptions(rank, user.info.name) };
            UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemShowdownKickedOut, new SlideInPanelItemShowdownKickedOutOptions(rows));
        }
    }
}
