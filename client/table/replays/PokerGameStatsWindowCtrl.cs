/*
 * Shows how the players came out of one recorded hand. GetGameReplayDataResponse turns the record
 * into a PastHand, fills the heading and gives the list one row per outcome. A row gets the whole
 * hand besides its own outcome, because the words for one hand are worked out with the others that
 * were shown. The row's _SetOptions then writes all its parts anew from these options.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Table.Replays;

public sealed record PokerGameStatsWindowOptions : PokerReplayOptions;

/// <summary>Who put in and won what in a recorded hand, and with which cards.</summary>
public sealed class PokerGameStatsWindowCtrl : PokerReplayControlsCtrlBase<PokerGameStatsWindowOptions>
{
    [Part] readonly TextBlock _gameTabelName = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void GetGameReplayDataResponse(JsonObject record)
    {
        // The viewer's id decides which cards come along: OfRecord leaves Cards null for anybody
        // else who has shown no hand.
        var hand = PastHand.OfRecord(Options!.replayId, record, User.instance.userId);
        _time.Text = PokerHandHistoryGroupItemCtrl.TimeOf(hand);
        // A table type without an item leaves the name as it is; the rows below are filled all the
        // same.
        if (Items.instance.GetItem(hand.TableId) is { } table)
        {
            var name = LocalizationHandler.GetLocaleDynaConf(table, "n", null);
            var isContest = table.pokerTableInfo?.GetGameMode() == PokerLobbyGameTypes.SitNGO;
            _gameTabelName.Text = isContest ? $"{Term("common/sitngo_text")} {name}" : name;
        }
        PastCards.SetPackOf(_list, hand.TableId);
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. hand.Outcomes.Select(outcome => new PokerGameStatsItemOptions(outcome, hand))],
            componentTemplate = R.data.poker.PokerGameStatsItem,
        });
    }

    /// <summary>The figures lie over a table that may be played at: it stays.</summary>
    protected override void _OnNotFound() => Close();
}

public sealed record PokerGameStatsItemOptions(HandOutcome Outcome, PastHand Hand) : BaseComponentOptions;

/// <summary>How one player came out of the hand.</summary>
public sealed class PokerGameStatsItemCtrl : DataListItemCtrl<PokerGameStatsItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly CardRowArt _playerCards = null!;
    [Part] readonly CardRowArt _tableCards = null!;
    [Part] readonly TextBlock _betChips = null!;
    [Part] readonly TextBlock _winChips = null!;
    [Part] readonly TextBlock _potValues = null!;

    /// <summary>"Full house, nines over jacks", or why there is none.</summary>
    public static string DescribeHand(HandOutcome outcome, PastHand hand) => outcome switch
    {
        { Hand: > 0 } => _NameHand(outcome, hand),
        { Won: > 0 } => Term("room/all_fold"),
        { HasFolded: true } => Term("room/folded"),
        _ => "",
    };

    /// <summary>
    /// Takes the name of the rank from its item and adds what sets this hand apart from the others
    /// shown. Without the five cards there is nothing to compare, so the bare name has to do.
    /// </summary>
    static string _NameHand(HandOutcome outcome, PastHand hand)
    {
        var name = Items.instance.GetItem(outcome.Hand) is { } kind ? LocalizationHandler.GetLocaleDynaConf(kind, "n", null) : "";
        if (outcome.Best.Count == 0) return name;
        // as at the table: a kicker is named where it has decided
        JsonArray shown = [.. hand.Outcomes.Where(other => other.Best.Count > 0).Select(other => (JsonNode)new JsonObject
        {
            // The strength is cut to a float here and in the call below, so that one hand has the
            // same value in both places.
            ["h"] = other.Hand, ["hstr"] = (float)other.Strength, ["crds"] = Cards(other.Best),
        })];
        var summary = Util.GetPokerHandSummary(outcome.Hand, (float)outcome.Strength, shown, Cards(outcome.Best), Cards(hand.Board));
        return HandSummary.Join(name, summary);

        static JsonArray Cards(IEnumerable<int> cards) => [.. cards.Select(card => (JsonNode)card)];
    }

    protected override void _SetOptions(PokerGameStatsItemOptions options)
    {
        var outcome = options.Outcome;
        _player.Show(outcome.User ?? "", _ => DescribeHand(outcome, options.Hand));
        _player.ShowBest(outcome.Won > 0);
        // Cards that are null turn into two backs. A player without a best hand, such as a viewer
        // who folded, gets his known cards dimmed, since none of them is among the five that
        // count.
        PastCards.Show(_playerCards, outcome.Cards ?? PastCards.Hidden, outcome);
        PastCards.Show(_tableCards, PastCards.WholeBoard(options.Hand.Board), outcome);
        _betChips.Text = Util.FormatTableChips(outcome.PutIn);
        // Null clears the text, so a row without a win shows no "+0".
        _winChips.Text = outcome.Won > 0 ? $"+{Util.FormatTableChips(outcome.Won)}" : null;
        _potValues.IsVisible = outcome.Pots.Count > 1;
        // The dictionary promises no order, so the pots are sorted by index: wins of 200 in pot 1
        // and 500 in pot 0 read as 500, then 200.
        _potValues.Text = string.Join(" + ", outcome.Pots.OrderBy(pot => pot.Key).Select(pot => Util.FormatNumber(pot.Value)));
    }
}
