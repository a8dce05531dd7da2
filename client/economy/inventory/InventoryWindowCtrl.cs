using Avalonia.Controls;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Economy.Inventory;

/// <summary>Its itemId is what the player wants to see.</summary>
public sealed record InventoryWindowOptions : ClosableWindowOptions
{
    /// <summary>"ProfileStats" for what a player has; "Tournament" or "Leaderboard" for what can be won there.</summary>
    public string source { get; init; } = "ProfileStats";
    public string userId { get; init; } = "";
    /// <summary>The leaderboard, for its trophies.</summary>
    public string? groupId { get; init; }
    /// <summary>He has just won it: that is celebrated.</summary>
    public bool isNew { get; init; }
}

/// <summary>The rings or trophies of a player, or of a contest: those of each contest have a page of their own.</summary>
public sealed class InventoryWindowCtrl : ClosableWindowCtrl<InventoryWindowOptions>
{
    [Part] readonly ImageItemCtrl _icon = null!;
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _prevButton = null!;

    readonly List<InventoryItemBaseOptions[]> _groups = [];
    string _kind = "";
    int _groupIndex;
    bool _isNew;

    bool _IsOwn => Options!.userId == User.instance.userId;

    /// <summary>Shows what the player has now.</summary>
    /// <param name="resetGroupIndex">Goes to the page with the prize that was asked for.</param>
    public void RenderWidget(bool resetGroupIndex)
    {
        _groups.Clear();
        _groups.AddRange(_GetGroups().Select(group => _Podium([.. group.Value.Select((prize, place) => _Prize(group.Key, prize.Key, prize.Value, place))])));
        if (resetGroupIndex) _groupIndex = _groups.FindIndex(group => group.Any(prize => $"{prize.inventoryItemId}" == Options!.itemId));
        ReRenderGroup(0);
    }

    /// <summary>Turns some pages on or back.</summary>
    public void ReRenderGroup(int deltaIndex)
    {
        _groupIndex = Math.Clamp(_groupIndex + deltaIndex, 0, Math.Max(0, _groups.Count - 1));
        _prevButton.IsVisible = _groupIndex > 0;
        _nextButton.IsVisible = _groupIndex < _groups.Count - 1;
        if (_groups.Count > 0) _ShowGroup(_groups[_groupIndex]);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _prevButton.Click += (_, _) => ReRenderGroup(-1);
        _nextButton.Click += (_, _) => ReRenderGroup(1);
    }

    protected override void _SetOptions(InventoryWindowOptions options)
    {
        if (UserStore.instance.GetUser(options.userId) is not { info.deleted: false } user) return;
        _kind = int.TryParse(options.itemId, out var asked) ? Items.KindOf(Items.instance.itemIndex.GetValueOrDefault(asked)) : "";
        Follow(user.Changed, () => RenderWidget(resetGroupIndex: false));
        _isNew = options.isNew;
        RenderWidget(resetGroupIndex: true);
        if (_isNew) SoundController.instance.Play("crowd_cheer");
        _isNew = false;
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
        {
            var contest = Options.source == "Tournament" ? $"{TournamentManager.instance.currentTournament?.itemConf?.itemId}" : Options.groupId;
            return new(all.Where(group => group.Key == contest).Select(group => KeyValuePair.Create(group.Key, _Count(group.Value, -1))));
        }
        var won = _kind == "r" ? controller.GetTournamentInventoryGroupListForUser(Options.userId, fullList: true) : controller.GetLeaderboardInventoryGroupListForUser(Options.userId, fullList: true);
        return !_IsOwn ? won : new(all.Select(group => KeyValuePair.Create(group.Key, won.GetValueOrDefault(group.Key) ?? _Count(group.Value, 0))));
    }

    static OrderedDictionary<string, int> _Count(OrderedDictionary<string, int> prizes, int count) => new(prizes.Keys.Select(prize => KeyValuePair.Create(prize, count)));

    InventoryItemBaseOptions _Prize(string group, string item, int count, int place) => new()
    {
        inventoryItemId = int.Parse(item),
        earnedCount = count,
        groupId = group,
        userId = Options!.userId,
        scaleFactor = place switch { 0 => 1, 1 => 0.8, _ => 0.68 },
        selected = Options.source == "ProfileStats" && UserStore.instance.GetUser(Options.userId)?.info.GetInventoryShowcasedItem(_kind) == int.Parse(item),
        isNew = _isNew && item == Options.itemId,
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
}
