/*
 * Remembers which items are still closed to the player and shows a panel for each once its level
 * is reached. Init fills the table from two lists in the catalogue and subscribes _Check to the
 * player's level changes; _Check removes an entry as it announces it, so it is told once. The
 * table is static, which is why Init clears it before filling it for the current player.
 */
namespace Quillmoor.Guidance.Notices;

/// <summary>Tells of the parts of the game that a new level opens.</summary>
static class Unlocks
{
    const double SecondsBeforeNotice = 1;

    /// <summary>What is still closed, with its level.</summary>
    static readonly Dictionary<int, int> _closed = [];

    /// <summary>Called once the server has told who the player is.</summary>
    public static void Init()
    {
        _closed.Clear();
        if (Items.instance.GetGroupItem("UNLOCK_LIST", "UNLOCK_FLYER_LIST") is { } list)
        {
            foreach (var (id, _) in Items.instance.GetItemsListSortByOrder(list.Settings["ul"] as JsonObject, list.itemId))
            {
                if (Items.instance.GetItem(id) is { } item) _Add(item, item.info.levelRequired);
            }
            var names = list.Settings.Text("ugci", "");
            // Names are separated by commas; blanks and empty entries are dropped, so "A, ,B"
            // yields A and B. Their level comes from the game config, not from the item.
            foreach (var name in names.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                if (Items.instance.GetItemByName(name) is { } item) _Add(item, Items.instance.GetGameConfig(name, 1));
            }
        }
        // Removing a handler that isn't there does nothing, so Init can run again without _Check
        // being called twice per level.
        User.instance.OnLevelReached -= _Check;
        User.instance.OnLevelReached += _Check;
    }

    static void _Add(Items.ItemConf item, int level)
    {
        // At level 5 an item for level 5 is skipped and one for 6 is kept. An item in both lists
        // keeps the level it was added with first.
        if (level != 0 && level > User.instance.stats.level) _closed.TryAdd(item.itemId, level);
    }

    static void _Check(long reached)
    {
        // Compares with the current level, so a jump from 4 to 7 announces the items of 5, 6 and 7
        // together. The matches are copied first because the loop removes from the table.
        foreach (var (id, level) in _closed.Where(item => item.Value <= User.instance.stats.level).ToArray())
        {
            _closed.Remove(id);
            UIController.ShowSlideInPanel(new()
            {
                showDelay = SecondsBeforeNotice, showWhileInPokerRoom = false,
                template = R.data.coreUtil.SlideInPanelUnlockItem, options = new SlideInPanelUnlockItemOptions(id, level),
            });
        }
    }
}
