using Quillmoor.Table.Model;

namespace Quillmoor.Social.Buddies;

/// <summary>Where another player is now, as far as he lets others know.</summary>
public static class Whereabouts
{
    /// <summary>"At Lantern Row", "Online", or when he was last here.</summary>
    public static string Describe(UserBase player)
    {
        if (player.info.HasRoomId() && Items.instance.GetItem(PokerRoom.TableIdOf(player.info.roomId)) is { } table)
            return Term("buddy/at_table", ("table", LocalizationHandler.GetLocaleDynaConf(table, "n")));
        if (player.info.onlineState > 0) return Term("common/online");
        return Term("buddy/last_active", ("time", Util.TimeAgo(player.info.timeLastActive)));
    }
}
