using Avalonia.Controls;
using Quillmoor.Competitions.Boards;
using Quillmoor.Economy.Inventory;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>Everybody in the weekly tournament: the pool, the rings that the best win, and the ranking.</summary>
public sealed class TournamentWorldCtrl : BaseComponent
{
    [Part] readonly Amount _pool = null!;
    [Part] readonly DataListCtrl _rings = null!;
    [Part] readonly Button _hallOfFameButton = null!;
    [Part] readonly LeaderboardWidgetCtrl _ranks = null!;

    /// <summary>The tournament and its status when the ranking was opened.</summary>
    (TournamentBase? Tournament, string? Status) _shown;

    string? _shownRings;

    /// <summary>Where the best stand when it is over; the list goes on after them.</summary>
    public IReadOnlyList<LeaderboardWinnerItemCtrl> Podium { get; set; } = [];

    static TournamentBase? _Tournament => TournamentManager.instance.currentTournament;

    /// <summary>Shows the ranking of this moment.</summary>
    public void Open()
    {
        _shown = (_Tournament, _Tournament?.status);
        _ShowPrizes();
        var onPodium = _Tournament?.status == TournamentBase.Ended ? Podium.Count : 0;
        _ranks.Open(new BoardQuery("trnmp"), rank => _Tournament?.GetWorldBonusCash(rank) ?? 0, onPodium, _ExtraOf);
    }

    /// <summary>When the next tournament has begun, it turns to that one. When this one ends, it shows the result.</summary>
    public void Update()
    {
        if (_shown != (_Tournament, _Tournament?.status)) Open();
        else _ShowPrizes();
    }

    protected override void OnCreated()
    {
        _hallOfFameButton.Click += (_, _) => UIController.ShowHallOfFame();
        _ranks.OnFirstPage += places =>
        {
            foreach (var (index, step) in Podium.Index())
            {
                var winner = places.ElementAtOrDefault(index);
                step.Show(winner, _FrameOf(winner?.Row));
            }
        };
    }

    /// <summary>What a rank wins besides chips.</summary>
    static RankExtra _ExtraOf(int rank)
    {
        if (_Tournament is not { } tournament) return default;
        var rings = InventoryController.instance.GetTournamentInventoryReward($"{tournament.itemConf?.itemId}", rank);
        return RankExtra.Of(rings, tournament.GetExtraRewards(rank));
    }

    /// <summary>The frame that a rank wins, if there is one.</summary>
    static Items.ItemConf? _FrameOf(BoardRow? winner) =>
        winner is null ? null : Items.instance.GetGroupItem("USER_AVATAR_FRAME", $"AVATAR_FRAME_WORLD_{winner.Rank}");

    void _ShowPrizes()
    {
        _pool.Text = Util.FormatNumber(_Tournament?.GetTotalPoolCash() ?? 0);
        var type = $"{_Tournament?.itemConf?.itemId}";
        if (type == _shownRings) return;
        _shownRings = type;
        var rings = InventoryController.instance.GetTournamentInventoryList(type);
        _rings.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.tournament.TournamentInventoryItem,
            itemsList = [.. rings.Select(ring => new InventoryItemBaseOptions { inventoryItemId = int.Parse(ring), groupId = type })],
        });
    }
}
