namespace Quillmoor.Economy.Inventory;

/// <summary>The ring and the trophy that a player shows to others; nothing if he shows none.</summary>
public sealed class ShowcaseCtrl : BaseComponent
{
    static readonly string[] _kinds = ["r", "t"];

    [Part] readonly DataListCtrl _inventoryList = null!;

    UserBase? _player;

    public void Show(UserBase player)
    {
        if (_player != player) Follow(player.Changed, () => _Render(player));
        _player = player;
        _Render(player);
    }

    void _Render(UserBase player)
    {
        if (player != _player) return; // the view has turned to somebody else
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
