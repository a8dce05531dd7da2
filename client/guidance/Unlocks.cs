using Quillmoor.Table;

namespace Quillmoor.Guidance;

/// <summary>Tells of the parts of the game that a new level opens.</summary>
static class Unlocks
{
    /// <summary>In the lobby finished tasks are paid first: the notice would step aside for that, and he would take it for gone.</summary>
    const double SecondsBeforeNotice = 5;

    /// <summary>What is still closed, with its level.</summary>
    static readonly Dictionary<int, int> _closed = [];

    /// <summary>What has opened since the last notice, with its level.</summary>
    static List<(int Id, int Level)> _untold = [];

    /// <summary>Called once the server has told who the player is.</summary>
    public static void Init()
    {
        _closed.Clear();
        _untold = [];
        if (Items.instance.GetGroupItem("UNLOCK_LIST", "UNLOCK_FLYER_LIST") is { } list)
        {
            foreach (var (id, _) in Items.instance.GetItemsListSortByOrder(list.data["C"]?["ul"] as JsonObject, list.itemId))
            {
                if (Items.instance.GetItem(id) is { } item) _Add(item, item.info.levelRequired);
            }
            foreach (var name in (list.data["C"].Text("ugci") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                if (Items.instance.GetItemByName(name) is { } item) _Add(item, Items.instance.GetGameConfig(name, 1));
            }
        }
        User.instance.OnLevelReached -= _Check;
        User.instance.OnLevelReached += _Check;
    }

    static void _Add(Items.ItemConf item, int level)
    {
        if (level != 0 && level > User.instance.stats.level) _closed.TryAdd(item.itemId, level);
    }

    /// <summary>All that opens while the player sits at a table is told at once, when he is back.</summary>
    static void _Check(long reached)
    {
        var isFirst = _untold.Count == 0;
        foreach (var (id, level) in _closed.Where(item => item.Value <= User.instance.stats.level).ToArray())
        {
            _closed.Remove(id);
            _untold.Add((id, level));
        }
        if (!isFirst || _untold.Count == 0) return;
        var opened = _untold;
        UIController.ShowSlideInPanel(new()
        {
            showDelay = SecondsBeforeNotice, showWhileInPokerRoom = false, template = R.data.coreUtil.SlideInPanelUnlockItem, options = new SlideInPanelUnlockItemOptions(opened) { hideInterval = 12 },
            isStillTrue = () =>
            {
                _untold = []; // what opens from now on has a notice of its own
                opened.RemoveAll(item => _IsKnown(item.Id));
                return opened.Count > 0;
            },
        });
    }

    /// <summary>The player has found it by himself.</summary>
    static bool _IsKnown(int id) => Items.instance.GetItem(id)?.name switch
    {
        "TABLE_2_P5_SITNGO" => User.instance.stats.sitngo_Count > 0,
        "TABLE_1_P5_SD" => User.instance.stats.shdwn_pc > 0,
        "SLOT_MACHINE_1" => User.instance.stats.wonAtSlots > 0,
        "SPIN_MACHINE_1" => User.instance.stats.wonAtWheel > 0,
        "PVTTCML" => User.instance.stats.privateTableCash > 0 || PokerRoomManager.instance.LastTable?.pokerTableInfo?.isPrivateTable == true,
        "CLMML" => User.instance.info.clanId is not null,
        _ => false,
    };
}
