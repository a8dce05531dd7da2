using Quillmoor.Table;

namespace Quillmoor.Social.Buddies;

/// <summary>Where another player is now, as far as he lets others know.</summary>
public static class Whereabouts
{
    /// <summary>The public table that he sits at, or null.</summary>
    public static Items.ItemConf? TableOf(UserBase player) => player.info.HasRoomId() ? Items.instance.GetItem(PokerRoom.TableIdOf(player.info.roomId)) : null;

    /// <summary>"At Lantern Row", "Online", or when he was last here.</summary>
    public static string Describe(UserBase player) =>
        TableOf(player) is { } table ? Util.Term("buddy/at_table", ("table", LocalizationHandler.GetLocaleDynaConf(table, "n")))
        : player.info.onlineState > 0 ? Util.Term("common/online")
        : Util.Term("buddy/last_active", ("time", Util.TimeAgo(player.info.timeLastActive)));

    /// <summary>Takes the player to the table of another one, where he can sit down.</summary>
    public static void Join(UserBase player) =>
        UIController.ShowPokerRoom(new PokerRoomOptions { roomId = player.info.roomId, tableId = -1, src = "buddy" }, forceQuitRoom: false);
}
