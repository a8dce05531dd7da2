/*
 * Fills a card for one ended showdown and, in a list inside it, a row for each winner. Prizes,
 * player count, buy-in and winners are written when the options are set, while the line about time
 * is written again at each tick of Main's Second. Winners are read from the server's JSON into
 * BoardRow values, which the row control formats and hands to its RankRow.
 */
using Avalonia.Controls;
using Avalonia.Media.Immutable;
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>
/// Carries the Showdown itself, so a later tick reads its figures as they are then.
/// </summary>
public sealed record HallOfFameShowdownWidgetItemOption(Showdown Showdown) : MetroWidgetItemOptions;

/// <summary>A showdown that has ended: what was won, by how many, and who has won it.</summary>
public sealed class HallOfFameShowdownWidgetItemCtrl : WidgetItemCtrl<HallOfFameShowdownWidgetItemOption>
{
    [Part] readonly Button _viewButton = null!;
    [Part] readonly Border _bG = null!;
    [Part] readonly TextBlock _prizePoolInfo = null!;
    [Part] readonly TextBlock _showdownInfo = null!;
    [Part] readonly TextBlock _showdownDesc = null!;
    [Part] readonly DataListCtrl _winnersList = null!;

    public void OnShowdownViewBtnClicked()
    {
        if (Options is { } own) UIController.ShowShowdownWindow(own.Showdown.showdownId);
    }

    protected override void OnCreated() => _viewButton.Click += (_, _) => OnShowdownViewBtnClicked();

    protected override void _SetOptions(HallOfFameShowdownWidgetItemOption item)
    {
        var (showdown, info) = (item.Showdown, item.Showdown.ShowdownInfo);
        var table = info.linkedTableConfig?.pokerTableInfo;
        // Without a linked table the background stays as it is, and the buy-in below counts as 0.
        if (table is not null) _bG.Background = new ImmutableSolidColorBrush(table.tableColorCenter);
        _prizePoolInfo.Text = Term("show_down/hall_of_fame_prize", ("0", Util.FormatChips(showdown.GetPrizePool())));
        _showdownInfo.Text = Term("show_down/hall_of_fame_info",
            ("0", info.playerPaticipatedCount), ("1", Util.FormatChips(table?.maxBuyIn ?? 0)));
        // Written at once, so that the line needn't wait for the first tick.
        _ShowTime();
        Follow(Main.instance?.Second, _ShowTime);
        // Entries that aren't objects are dropped, and missing fields become an empty id or 0. No
        // winners at all gives an empty list.
        var winners = (info.winners ?? []).OfType<JsonObject>()
            .Select(winner => new BoardRow(winner.Text("uid", ""), winner.Int("r", 0), winner.Long("c", 0)));
        _winnersList.RenderItems(new DataListOptions
        {
            items = [.. winners.Select(winner => new HallOfFameShowdownWinnerItemOption(winner))],
            componentTemplate = R.data.showdown.HallOfFameShowdownWinnerItem,
        });
    }

    void _ShowTime()
    {
        // Needs the options, so the ticks are followed only from _SetOptions on.
        var info = Options!.Showdown.ShowdownInfo;
        _showdownDesc.Text = Term("show_down/hall_of_fame_desc",
            ("0", Util.TimeAgo(info.timeEnd)), ("1", Util.Duration(info.GetTimeDuration())));
    }
}

public sealed record HallOfFameShowdownWinnerItemOption(BoardRow Winner) : MetroWidgetItemOptions;

/// <summary>One who has won something in a showdown.</summary>
public sealed class HallOfFameShowdownWinnerItemCtrl : WidgetItemCtrl<HallOfFameShowdownWinnerItemOption>
{
    [Part] readonly RankRow _place = null!;

    /// <summary>
    /// The place shown is the rank in the winner's data, not the row's position in the list.
    /// </summary>
    protected override void _SetOptions(HallOfFameShowdownWinnerItemOption item) =>
        _place.Show(item.Winner.UserId, item.Winner.Rank, Util.FormatNumber(item.Winner.Value));
}
