/*
 * Shows up to two tiles, a ring before a trophy, drawn at once and again whenever the player's
 * Changed fires, and hides itself when there is nothing to show.
 */
namespace Quillmoor.Economy.Inventory;

public sealed record ShowcaseOptions(UserBase Player) : BaseComponentOptions;

/// <summary>The ring and the trophy that a player shows to others; nothing if he shows none.</summary>
public sealed class ShowcaseCtrl : BaseComponent<ShowcaseOptions>
{
    static readonly string[] _kinds = ["r", "t"];

    [Part] readonly DataListCtrl _inventoryList = null!;

    protected override void _SetOptions(ShowcaseOptions options)
    {
        _Render();
        Follow(options.Player.Changed, _Render);
    }

    void _Render()
    {
        var player = Options!.Player;
        // A deleted player yields no tiles. Otherwise an id that itemIndex doesn't know is
        // dropped, so a player with a known ring and no known trophy gets one tile.
        var shown = player.info.deleted ? [] : _kinds
            .Select(player.info.GetInventoryShowcasedItem)
            .Where(Items.instance.itemIndex.ContainsKey)
            .Select(item => new InventoryItemBaseOptions
            {
                inventoryItemId = item, userId = player.userId, groupId = InventoryController.instance.FindContest(item),
            })
            .ToArray();
        IsVisible = shown.Length > 0;
        _inventoryList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.ProfileSliderInventoryItem, itemsList = shown,
        });
    }
}
