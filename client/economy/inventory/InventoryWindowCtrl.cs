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

    /// <summary>"r" for rings, "t" for trophies, "dc" for outfits, "pt" for tables.</summary>
    internal string Kind => int.TryParse(itemId, out var item) ? Items.KindOf(Items.instance.GetItem(item)) : "";
}

/// <summary>
/// The rings or trophies of a player, or of a contest: those of each contest have a page of their own. Outfits and tables stand
/// in a strip: there the player chooses what he has at his table, and finds what he can still get.
/// </summary>
public sealed class InventoryWindowCtrl : ClosableWindowCtrl<InventoryWindowOptions>
{
    const double CellWidth = 265;

    [Part] readonly Panel _group = null!;
    [Part] readonly ImageItemCtrl _icon = null!;
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;
    [Part] readonly Panel _virtualListWidget = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _prevButton = null!;

    readonly List<InventoryItemBaseOptions[]> _groups = [];
    int _groupIndex;

    bool _IsOwn => Options!.userId == User.instance.userId;

    /// <summary>The ring or trophy that he shows to others.</summary>
    int? _Showcased => UserStore.instance.GetUser(Options!.userId)?.info.GetInventoryShowcasedItem(Options.Kind);

    /// <summary>Shows what the player has now.</summary>
    /// <param name="resetGroupIndex">Goes to the page with the prize that was asked for.</param>
    public void RenderWidget(bool resetGroupIndex)
    {
        var newPrize = resetGroupIndex && Options!.isNew ? Options.itemId : null; // it is celebrated once
        _groups.Clear();
        foreach (var (contest, prizes) in _GetGroups())
            _groups.Add(_Podium([.. prizes.Select((prize, place) => _Prize(contest, prize, place, isNew: prize.Key == newPrize))]));
        if (resetGroupIndex)
            _groupIndex = _groups.FindIndex(group => group.Any(prize => $"{prize.inventoryItemId}" == Options!.itemId));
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
        if (options.Kind is "dc" or "pt")
        {
            _ShowStrip(options);
            return;
        }
        Follow(user.Changed, () => RenderWidget(resetGroupIndex: false));
        RenderWidget(resetGroupIndex: true);
        if (options.isNew) SoundController.instance.Play("crowd_cheer");
    }

    void _ShowStrip(InventoryWindowOptions options)
    {
        _group.IsVisible = false;
        var things = _IsOwn
            ? InventoryController.instance.GetObtainable(options.Kind)
            : InventoryController.instance.GetInventoryListForUser(options.Kind, options.userId);
        Util.CreateInstance(R.data.coreUtil.VirtualListWidget, _virtualListWidget).SetOptions(new VirtualListWidgetOptions
        {
            cellTemplate = R.data.inventory.InventoryCell,
            cellViewSize = CellWidth,
            CellDataList = [.. things.Select(thing => new InventoryItemBaseOptions { inventoryItemId = thing, userId = options.userId })],
            snapIndex = things.Index().FirstOrDefault(thing => $"{thing.Item}" == options.itemId).Index,
        });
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
        var (controller, areRings) = (InventoryController.instance, Options!.Kind == "r");
        var all = areRings ? controller.TournamentInventoryItemList : controller.LeaderboardInventoryItemList;
        if (Options.source != "ProfileStats")
        {
            var running = TournamentManager.instance.currentTournament?.itemConf;
            var shown = Options.source == "Tournament" ? $"{running?.itemId}" : Options.groupId;
            return new(all.Where(group => group.Key == shown).Select(group => KeyValuePair.Create(group.Key, _Count(group.Value, -1))));
        }
        var won = areRings
            ? controller.GetTournamentInventoryGroupListForUser(Options.userId, fullList: true)
            : controller.GetLeaderboardInventoryGroupListForUser(Options.userId, fullList: true);
        if (!_IsOwn) return won;
        return new(all.Select(group => KeyValuePair.Create(group.Key, won.GetValueOrDefault(group.Key) ?? _Count(group.Value, 0))));
    }

    static OrderedDictionary<string, int> _Count(OrderedDictionary<string, int> prizes, int count) =>
        new(prizes.Keys.Select(prize => KeyValuePair.Create(prize, count)));

    InventoryItemBaseOptions _Prize(string contest, KeyValuePair<string, int> prize, int place, bool isNew) => new()
    {
        inventoryItemId = int.Parse(prize.Key),
        earnedCount = prize.Value,
        groupId = contest,
        userId = Options!.userId,
        scaleFactor = place switch { 0 => 1, 1 => 0.8, _ => 0.68 },
        selected = Options.source == "ProfileStats" && _Showcased == int.Parse(prize.Key),
        isNew = isNew,
    };

    void _ShowGroup(InventoryItemBaseOptions[] group)
    {
        var (first, contest) = (Items.instance.GetItem(group[0].inventoryItemId), group[0].groupId!);
        var season = Items.instance.GetGroupItem("LEADERBOARD_REWARD", "GLOBAL_SEASON");
        var icon = Options!.Kind == "r"
            ? Items.instance.GetItem(int.Parse(contest))
            : Items.instance.GetItem(season?.Settings.Text(contest == "wc_m" ? "lb_wc_t" : "lb_bw_t"));
        _icon.SetUrl(Util.GetThumbUrl(icon));
        _groupName.Text = first is null ? "" : InventoryController.instance.GetName(first, contest);
        _inventoryList.RenderItems(new DataListOptions { componentTemplate = R.data.inventory.InventoryWindowItem, itemsList = group });
    }
}
