using System.Globalization;

namespace Quillmoor.Economy.Inventory;

/// <summary>
/// Answers what players own and show: rings ("r"), trophies ("t"), dealers' outfits ("dc") and tables ("pt"). It keeps nothing
/// of a player, so each answer holds for the moment.
/// </summary>
public sealed partial class InventoryController
{
    public InventoryController() => instance = this;

    public static InventoryController instance { get; private set; } = new();

    /// <summary>The rings of each tournament type, with the last rank that earns each.</summary>
    public OrderedDictionary<string, OrderedDictionary<string, int>> TournamentInventoryItemList { get; } = [];

    /// <summary>The trophies of each leaderboard, "bw_m" and "wc_m", with the last rank that earns each.</summary>
    public OrderedDictionary<string, OrderedDictionary<string, int>> LeaderboardInventoryItemList { get; } = [];

    /// <summary>Called once the catalogue is there.</summary>
    public void Init()
    {
        TournamentInventoryItemList.Clear();
        LeaderboardInventoryItemList.Clear();
        foreach (var type in Items.instance.GetGroup("TOURNAMENT_TYPES")?.items ?? [])
            _AddPrizes(TournamentInventoryItemList, $"{type.itemId}", type.Prizes["dbiu"]);
        var season = Items.instance.GetGroupItem("LEADERBOARD_REWARD", "GLOBAL_SEASON");
        _AddPrizes(LeaderboardInventoryItemList, "bw_m", season?.Prizes["bw_dbiu"]);
        _AddPrizes(LeaderboardInventoryItemList, "wc_m", season?.Prizes["hw_dbiu"]);
        Analytics.GetSelectedCostumes = () => GetSelecteDealerVarient(-1) == -1
            ? null
            : (GetSelectedDealerCostumeName(), GetSelectedPokerTableName());
        User.instance.OnLevelReached -= OnLevelUpdate;
        User.instance.OnLevelReached += OnLevelUpdate;
        User.instance.inventory.OnMore -= _OnMore;
        User.instance.inventory.OnMore += _OnMore;
    }

    public IReadOnlyList<string> GetTournamentInventoryList(string tournamentTypeId) =>
        TournamentInventoryItemList.GetValueOrDefault(tournamentTypeId)?.Keys.ToArray() ?? [];

    public IReadOnlyList<string> GetLeaderboardInventoryList(string leaderboardId) =>
        LeaderboardInventoryItemList.GetValueOrDefault(leaderboardId)?.Keys.ToArray() ?? [];

    /// <summary>The ring that a rank earns, as {"id": 1}; empty when it earns none.</summary>
    public JsonObject GetTournamentInventoryReward(string tournamentTypeId, int rank) =>
        _FindReward(TournamentInventoryItemList, tournamentTypeId, rank);

    /// <inheritdoc cref="GetTournamentInventoryReward"/>
    public JsonObject GetLeaderboardInventoryReward(string leaderboardId, int rank) =>
        _FindReward(LeaderboardInventoryItemList, leaderboardId, rank);

    /// <summary>How many of each ring a player has, by tournament type; types without any are left out.</summary>
    /// <param name="userId">The player.</param>
    /// <param name="fullList">Adds the rings that he lacks in these types.</param>
    public OrderedDictionary<string, OrderedDictionary<string, int>> GetTournamentInventoryGroupListForUser(string userId, bool fullList) =>
        _CountPrizes(TournamentInventoryItemList, userId, fullList);

    /// <summary>The same for trophies, by leaderboard.</summary>
    public OrderedDictionary<string, OrderedDictionary<string, int>> GetLeaderboardInventoryGroupListForUser(
        string userId, bool fullList) =>
        _CountPrizes(LeaderboardInventoryItemList, userId, fullList);

    public OrderedDictionary<string, int> GetLeaderboardInventoryListForUser(string userId) =>
        new(GetLeaderboardInventoryGroupListForUser(userId, fullList: false).SelectMany(group => group.Value));

    /// <summary>The tournament type of a ring or the leaderboard of a trophy; null for all else.</summary>
    public string? FindContest(int itemId) => TournamentInventoryItemList.Concat(LeaderboardInventoryItemList)
        .FirstOrDefault(contest => contest.Value.ContainsKey($"{itemId}")).Key;

    /// <summary>The ranks that earn a ring or trophy, in words; "" for all else.</summary>
    /// <param name="key">The tournament type or leaderboard.</param>
    /// <param name="itemId">The ring or trophy.</param>
    public string GetInventoryRank(string? key, string itemId)
    {
        var index = int.TryParse(itemId, CultureInfo.InvariantCulture, out var id) ? Items.KindOf(Items.instance.GetItem(id)) switch
        {
            "r" => TournamentInventoryItemList,
            "t" => LeaderboardInventoryItemList,
            _ => null,
        } : null;
        if (key is null || index?.GetValueOrDefault(key) is not { } prizes || !prizes.TryGetValue(itemId, out var last)) return "";
        return last switch
        {
            > 10 => Term("inventory/inventory_tops", ("0", 100)),
            > 3 => Term("inventory/inventory_ranks_tops", ("0", 4), ("1", 10)),
            > 1 => Term("inventory/inventory_ranks_tops", ("0", 2), ("1", 3)),
            _ => Term("inventory/inventory_ranks", ("0", 1)),
        };
    }

    /// <summary>What a thing is called on a shelf: a prize by its contest, an outfit with the dealer who wears it.</summary>
    /// <param name="item">The thing.</param>
    /// <param name="contest">The tournament type or leaderboard of a prize.</param>
    public string GetName(Items.ItemConf item, string? contest)
    {
        var name = LocalizationHandler.GetLocaleDynaConf(item, "n");
        switch (Items.KindOf(item))
        {
            case "r" when int.TryParse(contest, CultureInfo.InvariantCulture, out var id)
                && Items.instance.GetItem(id) is { } type:
                return LocalizationHandler.GetLocaleDynaConf(type, "n");
            case "t" when contest is not null:
                return Items.instance.GetPropertyName(contest.Split('_')[0]);
            case "dc" when Items.instance.GetItem(GetSelecteDealerVarient(item.itemId)) is { } dealer:
                return LocalizationHandler.GetLocaleDynaConf(dealer, "n") + (BringsDealer(item) ? "" : $", {name}");
            default:
                return name;
        }
    }

    /// <summary>A ring or trophy was won, however it came. The chips that were won with it are shown first.</summary>
    void _OnMore(int itemId)
    {
        if (FindContest(itemId) is not null) SharedState.WhenSeen(() => UIController.ShowWonPrize(itemId));
    }

    static void _AddPrizes(OrderedDictionary<string, OrderedDictionary<string, int>> index, string contest, JsonNode? prizes)
    {
        foreach (var (item, bound) in prizes as JsonObject ?? [])
        {
            if (!int.TryParse(bound?.ToString().Replace("r", ""), CultureInfo.InvariantCulture, out var last)) continue;
            if (!index.TryGetValue(contest, out var list)) index[contest] = list = [];
            list[item.Replace("item:", "")] = last;
        }
    }

    static JsonObject _FindReward(OrderedDictionary<string, OrderedDictionary<string, int>> index, string contest, int rank)
    {
        var won = index.GetValueOrDefault(contest)?.FirstOrDefault(prize => prize.Value >= rank).Key;
        return won is null ? [] : new JsonObject { [won] = 1 };
    }

    static OrderedDictionary<string, OrderedDictionary<string, int>> _CountPrizes(
        OrderedDictionary<string, OrderedDictionary<string, int>> index, string userId, bool fullList)
    {
        var counts = new OrderedDictionary<string, OrderedDictionary<string, int>>();
        if (UserStore.instance.GetUser(userId) is not { } user) return counts;
        foreach (var (contest, prizes) in index)
        {
            var owned = new OrderedDictionary<string, int>(prizes.Keys.Select(prize => KeyValuePair.Create(prize, _CountOf(prize))));
            if (owned.Values.All(count => count == 0)) continue;
            counts[contest] = fullList ? owned : new(owned.Where(prize => prize.Value > 0));
        }
        return counts;

        int _CountOf(string prize) => Math.Max(0, user.inventory.GetValue(int.Parse(prize, CultureInfo.InvariantCulture), 0));
    }
}
