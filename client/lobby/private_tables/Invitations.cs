using Quillmoor.Table;
using Quillmoor.Table.Model;

namespace Quillmoor.Lobby.PrivateTables;

/// <summary>Brings invitations to the player, and the means to invite others to his private table.</summary>
public static class Invitations
{
    /// <summary>Called at each start of the game.</summary>
    public static void Init()
    {
        InGamePushes.On("pvtrminv", push =>
        {
            if (push.SenderId is null) return;
            UserStore.instance.GetOrFetchUser(push.SenderId, sender =>
            {
                if (sender is not null) UIController.ShowPrivateRoomInviteNotification(sender, push.Notification);
            });
        });
        PokerRoomCtrl.OnJoinPokerRoom.Listen(_OnJoinTable);
        PokerRoomCtrl.OnRoomUpdate.Listen(_OnTableUpdate);
        PokerRoomCtrl.OnInviteWanted.Listen(_OnInviteWanted);
    }

    static void _OnJoinTable()
    {
        if (PokerRoomCtrl.instance is not { } table) return;
        var widget = table.extras.Children.OfType<PrivateRoomStatsWidgetCtrl>().FirstOrDefault();
        if (!table.IsPrivate)
        {
            widget?.Destroy(); // left from the table that the player was at before
            return;
        }
        if (widget is null)
        {
            widget = Util.CreateInstance(R.data.privateMatch.PrivateRoomStatsWidgetCtrl, table.extras);
            widget.SetOptions(new PrivateRoomStatsWidgetOptions());
        }
        widget.OnJoinPokerRoom();
    }

    static void _OnTableUpdate(TableEvent happened)
    {
        if (happened is TermsChanged) PrivateRoomStatsWidgetCtrl.instance?.OnRoomSettingsChange();

        // somebody sits behind the list
        if (happened is HandBegan or TurnBegan { IsViewer: true }) PrivateRoomStatsWidgetCtrl.instance?.ShowInvites(false);
    }

    static void _OnInviteWanted()
    {
        if (PokerRoomCtrl.instance?.IsPrivate == true) PrivateRoomStatsWidgetCtrl.instance?.ShowInvites(true);
        else UIController.ShowRoomInvites();
    }
}
