using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Economy.Inventory;

/// <summary>A shelf of the profile. What finds no place on it comes out with a press on the last one.</summary>
public abstract class InventoryShelfCtrl<TOptions> : WidgetItemCtrl<TOptions> where TOptions : WidgetItemOptions
{
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly TextBlock _count = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;
    [Part] readonly TextBlock _emptyMessage = null!;

    bool _isWhole;

    public void RenderInventoryFullList()
    {
        _isWhole = true;
        Refresh();
    }

    /// <param name="heading">What stands here.</param>
    /// <param name="items">The player's things, then those that he can still get.</param>
    /// <param name="template">Their tile.</param>
    /// <param name="places">How many stand side by side.</param>
    /// <param name="count">How many he has.</param>
    /// <param name="emptyText">What an empty shelf says.</param>
    protected void _Fill(string heading, IReadOnlyList<InventoryItemBaseOptions> items, IViewTemplate<DataListItemCtrl> template,
        int places, string count, string emptyText)
    {
        _groupName.Text = Term(heading);
        _count.Text = count;
        _emptyMessage.IsVisible = items.Count == 0;
        _emptyMessage.Text = emptyText;

        List<InventoryItemBaseOptions> tiles = [.. items];
        if (!_isWhole && items.Count > places)
            tiles = [.. items.Take(places - 1), new() { More = (items.Count - places + 1, RenderInventoryFullList) }];
        while (tiles.Count == 0 || tiles.Count % places != 0) tiles.Add(new());
        ((UniformGrid)_inventoryList.Panel).Columns = places;
        _inventoryList.RenderItems(new DataListOptions { componentTemplate = template, itemsList = tiles });
    }

    protected static string _EmptyText(string things, bool isOwn) =>
        LocalizationHandler.GetLanguage($"{things}_INVENTORY_{(isOwn ? "VIEWER_" : "")}EMPTY_MSG");

    protected static string _CountOf(int count, int total) => Term("common/count_of", ("count", count), ("total", total));
}

public sealed record UserInventoryPanelWidgetOptions : WidgetItemOptions
{
    /// <summary>"r" for rings, "t" for trophies.</summary>
    public string groupName { get; init; } = "";
    public UserBase user { get; init; } = User.instance;
}

/// <summary>The rings or trophies that a player has won. On his own profile each contest without one keeps its place free.</summary>
public sealed class UserInventoryPanelWidgetCtrl : InventoryShelfCtrl<UserInventoryPanelWidgetOptions>
{
    const int Places = 6;

    protected override void _SetOptions(UserInventoryPanelWidgetOptions options)
    {
        Follow(options.user.Changed, _Render);
        _Render();
        var userId = options.user.userId;
        if (userId != User.instance.userId) UserStore.instance.GetOrFetchProfileData(userId); // he may have won something since
    }

    void _Render()
    {
        var (kind, user) = (Options!.groupName, Options.user);
        var (controller, isOwn) = (InventoryController.instance, user.userId == User.instance.userId);
        var (all, won) = kind == "r"
            ? (controller.TournamentInventoryItemList, controller.GetTournamentInventoryGroupListForUser(user.userId, fullList: false))
            : (controller.LeaderboardInventoryItemList, controller.GetLeaderboardInventoryGroupListForUser(user.userId, fullList: false));
        InventoryItemBaseOptions _Tile(string contest, string item, int count) => new()
        {
            inventoryItemId = int.Parse(item), earnedCount = count, groupId = contest, userId = user.userId,
            selected = user.info.GetInventoryShowcasedItem(kind) == int.Parse(item),
        };
        var withoutPrize = isOwn ? all.Where(contest => !won.ContainsKey(contest.Key)) : [];
        InventoryItemBaseOptions[] tiles =
        [
            .. won.SelectMany(contest => contest.Value.Select(prize => _Tile(contest.Key, prize.Key, prize.Value))),
            .. withoutPrize.Select(contest => _Tile(contest.Key, contest.Value.First().Key, 0)),
        ];
        var (heading, emptyText) = kind == "r"
            ? ("inventory/rings", _EmptyText("RINGS", isOwn))
            : ("inventory/trophies", _EmptyText("TROPHY", isOwn));
        var count = won.Count > 0 || !isOwn
            ? _CountOf(won.Values.Sum(prizes => prizes.Count), all.Values.Sum(prizes => prizes.Count))
            : emptyText.Split('\n')[^1]; // how to win the first one
        _Fill(heading, tiles, R.data.inventory.UserInventoryGroupItem, Places, count, emptyText);
    }
}

public sealed record InventoryGroupWidgetOptions : WidgetItemOptions
{
    /// <summary>"dc" for dealers, "pt" for tables.</summary>
    public string groupName { get; init; } = "";
    public UserBase user { get; init; } = User.instance;
}

/// <summary>The outfits or tables that a player can have at his table. On his own profile the others stand behind them.</summary>
public sealed class InventoryGroupWidgetCtrl : InventoryShelfCtrl<InventoryGroupWidgetOptions>
{
    const int Dealers = 6, Tables = 5;

    protected override void _SetOptions(InventoryGroupWidgetOptions options)
    {
        Follow(options.user.Changed, _Render);
        _Render();
    }

    void _Render()
    {
        var (kind, user) = (Options!.groupName, Options.user);
        var isOwn = user.userId == User.instance.userId;
        var open = InventoryController.instance.GetInventoryListForUser(kind, user.userId);
        var obtainable = InventoryController.instance.GetObtainable(kind);
        IEnumerable<int> others = isOwn ? obtainable.Except(open) : [];
        var shown = isOwn ? InventoryController.instance.GetSelected(kind) : user.info.GetInventoryShowcasedItem(kind);
        var tiles = open.Concat(others).Select(item => new InventoryItemBaseOptions
        {
            inventoryItemId = item, userId = user.userId, selected = item == shown,
        });
        var (heading, template, places, things) = kind == "dc"
            ? ("inventory/dealers", R.data.inventory.UserInventoryItemDealer, Dealers, "DEALER")
            : ("inventory/tables", R.data.inventory.UserInventoryItemTable, Tables, "TABLE");
        var count = _CountOf(open.Count, open.Union(obtainable).Count());
        _Fill(heading, [.. tiles], template, places, count, _EmptyText(things, isOwn));
    }
}
