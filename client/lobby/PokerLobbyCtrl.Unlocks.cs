using Quillmoor.Table.Seats;

namespace Quillmoor.Lobby;

// Tells which tables have opened since the player's last visit.
partial class PokerLobbyCtrl
{
    const string LatestUnlockedTableKey = "_latest_unlocked_table";
    const double SecondsBeforeNotice = 1.5;

    long _checkedLevel;

    void _CheckTableUnlock()
    {
        if (_checkedLevel != 0 && _currentLobbyMode == PokerLobbyModes.TableSelector) _RenderTables(); // the cards show the locks
        _checkedLevel = User.instance.stats.level;
        _SetJoining(_isJoining);

        // tables of nine open with those of five
        var tables = _GetSortedTableConfigs("5_PLAYER");
        var latest = tables.FindLastIndex(table => TableLock.Of(table) is null);
        if (latest < 0) return;
        var known = tables.FindIndex(table => table.itemId == LocalStore.instance.GetUserData(LatestUnlockedTableKey, -1));
        LocalStore.instance.SetUserData(LatestUnlockedTableKey, tables[latest].itemId, true);
        if (known < 0) return; // what is open to every newcomer is no news
        foreach (var table in tables.Take(latest + 1).Skip(known + 1).Where(table => TableLock.Of(table) is null))
        {
            var name = LocalizationHandler.GetLocaleDynaConf(table, "n");
            User.ShowSideInPanelNewTableUnlock(name, SecondsBeforeNotice, table.Settings.Text("tbcc"));
        }
    }
}
