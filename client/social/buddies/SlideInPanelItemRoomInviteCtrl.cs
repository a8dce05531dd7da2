/*
 * Shows a notice that a player invites the viewer to his table, with the table's name and blinds.
 * Pressing join opens that room and closes the notice; the other button only closes it.
 */
using Avalonia.Controls;
using Quillmoor.Table;
using Quillmoor.Table.Model;

namespace Quillmoor.Social.Buddies;

/// <param name="user">Who invites.</param>
/// <param name="receivedRoomID">The table where he sits.</param>
public sealed record SlideInPanelRoomInviteOptions(UserBase user, string receivedRoomID) : SlideInPanelItemOptions;

/// <summary>A buddy invites the player to his table.</summary>
public sealed class SlideInPanelItemRoomInviteCtrl : SlideInPanelItemCtrl<SlideInPanelRoomInviteOptions>
{
    [Part] readonly Avatar _questIcon = null!;
    [Part] readonly TextBlock _tableName = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _closeButton = null!;

    public void OnClickJoinButton()
    {
        var room = Options!.receivedRoomID;
        // Whoever sits at this very table already only gets a flier; the return comes before
        // Close, so the notice stays. With no table open the left side is null and the room is
        // opened.
        if (PokerRoomCtrl.instance?.room?.roomId == room)
        {
            UIController.Flier(Term("flier/already_on_same_table"));
            return;
        }
        UIController.ShowPokerRoom(new PokerRoomOptions { roomId = room, tableId = -1, src = "room_invite" }, forceQuitRoom: false);
        Close();
    }

    protected override void _SetOptions(SlideInPanelRoomInviteOptions options)
    {
        // The name and the blinds both come from the table's item, so it is looked up first;
        // without table info nothing below is filled in.
        if (Items.instance.GetItem(PokerRoom.TableIdOf(options.receivedRoomID)) is not { pokerTableInfo: { } table } item) return;
        _questIcon.ShowPlayer(options.user);
        _questIcon.IsOnline = true;
        RichText.Show(Message!, RichText.Escape(Term("privatetable/invites_you", ("name", options.user.info.name))));
        _tableName.Text = $"{LocalizationHandler.GetLocaleDynaConf(item, "n")}\n{PokerRoomCtrl.DescribeBlinds(Blinds.Of(table, null))}";
    }

    protected override void OnCreated()
    {
        _joinButton.Click += (_, _) => OnClickJoinButton();
        _closeButton.Click += (_, _) => Close();
    }
}
