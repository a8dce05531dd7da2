using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Social;

namespace Quillmoor.Table.Replays;

public record ReplayItemHandListOptions : EventItemExtraBaseOptions
{
    /// <summary>What the feed tells of the hand.</summary>
    public JsonObject? handInfoList { get; init; }
}

/// <summary>The hands that a story of the feed tells of: the viewer's own, or those that won.</summary>
public sealed class ReplayItemHandListCtrl : EventItemExtraBaseCtrl<ReplayItemHandListOptions>
{
    const string OwnHand = "rpu", HandOfAll = "rpgl";

    [Part] readonly DataListCtrl _list = null!;

    /// <summary>Whose hands are shown. A story of the player himself shows his own only, won or lost.</summary>
    public static IReadOnlyList<ReplayItemHandInfoOptions> FindHands(JsonObject story, string viewerId)
    {
        static IEnumerable<(string User, JsonObject Hand)> Read(JsonNode? players) => (players as JsonObject ?? [])
            .Where(player => player.Value is JsonObject)
            .Select(player => (player.Key, (JsonObject)player.Value!));

        var type = story.Text("t");
        (string User, JsonObject Hand)[] winners = [.. Read(story["winners"]).Where(winner => winner.Hand["plr_crds"] is JsonArray)];
        var shown = type switch
        {
            HandOfAll => winners,
            OwnHand => [.. winners.Concat(Read(story["losers"])).Where(player => player.User == viewerId).Take(1)],
            _ => [],
        };
        int[] board = [.. (story["tblcrds"] as JsonArray ?? []).ToInts()];
        return [.. shown.Select((player, place) => ReplayItemHandInfoOptions.Of(player.User, player.Hand, board, viewerId) with
        {
            tableId = story.Int("tbid", 0), showConnection = place == 0, showUserName = type == HandOfAll && shown.Length > 1,
        })];
    }

    protected override void _SetOptions(ReplayItemHandListOptions options)
    {
        if (options.handInfoList is not { } story) return;
        var hands = FindHands(story, User.instance.userId);
        _list.RenderItems(new DataListOptions { itemsList = hands, componentTemplate = R.data.feed.ReplayItemHandInfo });
    }
}

/// <param name="userId">Whose hand it is.</param>
/// <param name="Hand">The rank of the hand; 0 or less for none.</param>
/// <param name="HasWon">Whether he has won chips.</param>
/// <param name="Best">The five cards that count.</param>
/// <param name="Cards">His own two; null when nobody has seen them.</param>
/// <param name="tableCards">The board.</param>
public sealed record ReplayItemHandInfoOptions(
    string userId, int Hand, bool HasWon, IReadOnlyList<int> Best, IReadOnlyList<int>? Cards, IReadOnlyList<int> tableCards)
    : BaseComponentOptions
{
    /// <summary>Whether his name stands there: not when the story names him already.</summary>
    public bool showUserName { get; init; }

    /// <summary>Whether a line leads here from the story.</summary>
    public bool showConnection { get; init; }

    /// <summary>The table type; 0 when it isn't known.</summary>
    public int tableId { get; init; }

    /// <summary>How strong the hand is, from 0 to 1; null if it isn't the viewer's own.</summary>
    public double? handStrength { get; init; }

    public static ReplayItemHandInfoOptions Of(string userId, JsonObject hand, IReadOnlyList<int> board, string viewerId)
    {
        static int[]? Read(JsonNode? cards) => cards is JsonArray known ? [.. known.ToInts()] : null;
        var isSeen = userId == viewerId || hand.Text("h") is { Length: > 0 };
        var (best, own) = (Read(hand["crds"]) ?? [], isSeen ? Read(hand["plr_crds"]) : null);
        return new(userId, hand.Int("h", -1), hand.Long("c", 0) > 0, best, own, board)
        {
            handStrength = userId == viewerId ? hand.Double("hstr", 0) : null,
        };
    }
}

/// <summary>A hand in the feed: the board, the player's cards, and what he has made of them.</summary>
public sealed class ReplayItemHandInfoCtrl : DataListItemCtrl<ReplayItemHandInfoOptions>
{
    const int LongestName = 12;

    [Part] readonly CardRowArt _tableCards = null!;
    [Part] readonly CardRowArt _playerCards = null!;
    [Part] readonly Control _connection = null!;
    [Part] readonly TextBlock _userName = null!;
    [Part] readonly TextBlock _handName = null!;

    protected override void _SetOptions(ReplayItemHandInfoOptions options)
    {
        PastCards.Show(_tableCards, PastCards.WholeBoard(options.tableCards), options.Best);
        PastCards.Show(_playerCards, options.Cards ?? PastCards.Hidden, options.Best);
        foreach (var cards in new[] { _tableCards, _playerCards }) PastCards.Mark(cards, options.Best, options.Hand, options.handStrength);
        PastCards.SetPackOf(this, options.tableId);
        _connection.Opacity = options.showConnection ? 1 : 0;
        _userName.IsVisible = options.showUserName;
        _userName.Text = Util.ShortString(Util.GetPlayerName(options.userId), LongestName);
        _handName.Text = options.Hand > 0 && Items.instance.GetItem(options.Hand) is { } hand
            ? LocalizationHandler.GetLocaleDynaConf(hand, "n", null)
            : Term(options.HasWon ? "room/all_fold" : "room/folded");
    }
}
