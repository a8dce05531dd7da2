using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Economy.Inventory;

/// <summary>Its itemId is what the player wants to see; the kind decides what else stands here.</summary>
public sealed record InventoryWindowOptions : ClosableWindowOptions
{
    /// <summary>"ProfileStats" for what a player has; "Tournament" or "Leaderboard" for what can be won there.</summary>
    public string source { get; init; } = "ProfileStats";
    public string userId { get; init; } = "";
    /// <summary>The tournament type or leaderboard.</summary>
    public string? groupId { get; init; }
}

/// <summary>A player's things, one kind at a time: the prizes of a contest on each page, or all outfits or tables in a row.</summary>
public sealed class InventoryWindowCtrl : ClosableWindowCtrl<InventoryWindowOptions>
{
    [Part] readonly Control _heading = null!;
    [Part] readonly ImageItemCtrl _icon = null!;
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly Control _rays = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;
    [Part] readonly Panel _choice = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _prevButton = null!;

    readonly List<InventoryItemBaseOptions[]> _groups = [];
    int[] _things = [];
    string _kind = "";
    int _groupIndex;

    bool _IsChoice => _kind is "dc" or "pt";

    bool _IsOwn => Options!.userId == User.instance.userId;

    /// <summary>Shows what the player has now.</summary>
    /// <param name="resetGroupIndex">Goes to the page with the thing that was asked for.</param>
    public void RenderWidget(bool resetGroupIndex)
    {
        _groups.Clear();
        if (!_IsChoice) _groups.AddRange(_GetGroups().Select(group => _Podium([.. group.Value.Select((prize, place) => _Prize(group.Key, prize.Key, prize.Value, place))])));
        if (resetGroupIndex)
            _groupIndex = _IsChoice ? Array.FindIndex(_things, thing => $"{thing}" == Options!.itemId) : _groups.FindIndex(group => group.Any(prize => $"{prize.inventoryItemId}" == Options!.itemId));
        ReRenderGroup(0);
    }

    /// <summary>Turns some pages on or back.</summary>
    public void ReRenderGroup(int deltaIndex)
    {
        var count = _IsChoice ? _things.Length : _groups.Count;
        _groupIndex = Math.Clamp(_groupIndex + deltaIndex, 0, Math.Max(0, count - 1));
        _prevButton.IsVisible = _groupIndex > 0;
        _nextButton.IsVisible = _groupIndex < count - 1;
        _choice.IsVisible = _IsChoice;
        _rays.IsVisible = _heading.IsVisible = _inventoryList.IsVisible = !_IsChoice;
        if (_IsChoice) _ShowChoice();
        else if (count > 0) _ShowGroup(_groups[_groupIndex]);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Follow(PokerRoomCtrl.OnViewerAsked, Close);
        _prevButton.Click += (_, _) => ReRenderGroup(-1);
        _nextButton.Click += (_, _) => ReRenderGroup(1);
        foreach (var (place, tile) in _choice.Children.OfType<InventoryItemBaseCtrl>().Index())
        {
            tile.Create();
            tile.Tapped += (_, _) => ReRenderGroup(place - _choice.Children.Count / 2);
        }
    }

    protected override void _SetOptions(InventoryWindowOptions options)
    {
        if (UserStore.instance.GetUser(options.userId) is not { info.deleted: false } user) return;
        _kind = int.TryParse(options.itemId, out var asked) ? InventoryController.KindOf(Items.instance.itemIndex.GetValueOrDefault(asked)) : "";
        _things = [.. _IsOwn ? InventoryController.instance.GetObtainable(_kind) : InventoryController.instance.GetInventoryListForUser(_kind, options.userId)];
        Follow(user.Changed, () => RenderWidget(resetGroupIndex: false));
        RenderWidget(resetGroupIndex: true);
    }

    /// <summary>The best prize in the middle.</summary>
    static InventoryItemBaseOptions[] _Podium(IReadOnlyList<InventoryItemBaseOptions> prizes)
    {
        List<InventoryItemBaseOptions> places = [];
        foreach (var (place, prize) in prizes.Index()) places.Insert(place % 2 == 1 ? 0 : places.Count, prize);
        return [.. places];
    }

    /// <summary>The contests whose prizes are shown: the player's own all, those of others where they have won something.</summary>
    OrderedDictionary<string, OrderedDictionary<string, int>> _GetGroups()
    {
        var controller = InventoryController.instance;
        var all = _kind == "r" ? controller.TournamentInventoryItemList : controller.LeaderboardInventoryItemList;
        if (Options!.source != "ProfileStats")
            return new(all.Where(group => group.Key == Options.groupId).Select(group => KeyValuePair.Create(group.Key, new OrderedDictionary<string, int>(group.Value.Keys.Select(prize => KeyValuePair.Create(prize, -1))))));
        var won = _kind == "r" ? controller.GetTournamentInventoryGroupListForUser(Options.userId, fullList: true) : controller.GetLeaderboardInventoryGroupListForUser(Options.userId, fullList: true);
        return !_IsOwn ? won : new(all.Select(group => KeyValuePair.Create(group.Key,
            won.GetValueOrDefault(group.Key) ?? new OrderedDictionary<string, int>(group.Value.Keys.Select(prize => KeyValuePair.Create(prize, 0))))));
    }

    InventoryItemBaseOptions _Prize(string group, string item, int count, int place) => new()
    {
        inventoryItemId = int.Parse(item),
        earnedCount = count,
        groupId = group,
        userId = Options!.userId,
        scaleFactor = place switch { 0 => 1, 1 => 0.8, _ => 0.68 },
        selected = Options.source == "ProfileStats" && UserStore.instance.GetUser(Options.userId)?.info.GetInventoryShowcasedItem(_kind) == int.Parse(item),
    };

    void _ShowGroup(InventoryItemBaseOptions[] group)
    {
        var first = Items.instance.itemIndex.GetValueOrDefault(group[0].inventoryItemId);
        var season = Items.instance.GetGroupItem("LEADERBOARD_REWARD", "GLOBAL_SEASON");
        var icon = _kind == "r" ? Items.instance.itemIndex.GetValueOrDefault(int.Parse(group[0].groupId!))
            : Items.instance.itemIndex.GetValueOrDefault(CatalogueFields.ReferredItem(season?.data["C"].Text(group[0].groupId == "wc_m" ? "lb_wc_t" : "lb_bw_t")) ?? -1);
        _icon.SetUrl(Util.GetThumbUrl(icon));
        _groupName.Text = first is null ? "" : InventoryController.instance.GetName(first, group[0].groupId);
        _inventoryList.RenderItems(new DataListOptions { componentTemplate = R.data.inventory.InventoryWindowItem, itemsList = group });
    }

    /// <summary>The picked one stands in front, its neighbours beside it.</summary>
    void _ShowChoice()
    {
        var shown = _IsOwn ? InventoryController.instance.GetSelected(_kind) : -1;
        foreach (var (place, tile) in _choice.Children.OfType<InventoryItemBaseCtrl>().Index())
        {
            var index = _groupIndex + place - _choice.Children.Count / 2;
            var thing = index >= 0 && index < _things.Length ? _things[index] : -1;
            tile.SetOptions(new DataListItemOptions { item = new InventoryItemBaseOptions { inventoryItemId = thing, userId = Options!.userId, selected = thing == shown && thing != -1 } });
        }
    }
}
