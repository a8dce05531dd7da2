using Quillmoor.Lobby.PrivateTables;
using Quillmoor.Table;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Opens the choice of private tables.</summary>
    /// <param name="inviteCode">A code from an invitation: its table is looked up at once.</param>
    public static void ShowPrivateLobbyWindow(string? inviteCode = null)
    {
        if (!string.IsNullOrEmpty(inviteCode) && PokerRoomCtrl.instance?.room?.info.inviteCode == inviteCode)
        {
            Flier(Term("flier/currently_on_same_table"));
            return;
        }
        PrivateMatchWindowCtrl.instance?.Close();
        WindowOverlayBackManager.instance.ShowWindow(R.data.privateMatch.PrivateMatchWindow, new PrivateMatchWindowOptions
        {
            windowId = "PrivateMatch",
            title = Term("privatetable/title"),
            inviteCode = inviteCode,
            noQueue = true,
            closableOnExitButton = true,
        });
    }

    /// <summary>Tells the player that somebody waits for him at a private table.</summary>
    public static void ShowPrivateRoomInviteNotification(UserBase sender, JsonObject notification)
    {
        if (Items.instance.GetItem((int)notification.Long("tbid", 0)) is not { pokerTableInfo: not null } table) return;
        if (notification.Text("invcd", "") is not { Length: > 0 } code) return;
        var options = new PrivateRoomInviteNotificationOptions
        {
            sender = sender, table = table, inviteCode = code, hasMask = false, singleton = "PrivateRoomInvite",
        };
        NotificationOverlayManager.instance.ShowWindow(R.data.privateMatch.PrivateRoomInviteNotificationCtrl, options);
    }
}
