/*
 * Turns the state of a showdown into a list of labelled figures and renders the whole list again
 * at each change of the showdown. The status decides which labels are used, how the entries are
 * counted and what the last row holds. For a cancelled showdown a dash replaces the figures that
 * depend on its course, while starting chips and level time stay.
 */
using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownStatsPanelOptions(string showdownId) : WidgetItemOptions;

/// <summary>The figures of a showdown, a row for each.</summary>
public sealed class ShowdownStatsPanelCtrl : WidgetItemCtrl<ShowdownStatsPanelOptions>
{
    [Part] readonly DataListCtrl _infoList = null!;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownId);

    protected override void _SetOptions(ShowdownStatsPanelOptions options)
    {
        Follow(_Showdown?.Changed, _RenderShowdownStatus);
        _RenderShowdownStatus();
    }

    void _RenderShowdownStatus()
    {
        if (_Showdown is not { ShowdownInfo: var info } showdown) return;
        // Cancelled counts as before the start, so such a showdown gets the labels for starting
        // blinds and ante.
        var (isBefore, isCancelled) = (info.status is SigningUp or Seating or Cancelled, info.status == Cancelled);
        // The guarded Running case has to come before the plain one. While rejoining is possible
        // the limit is shown too, such as 18 / 50; afterwards only 18. Ended takes the last case.
        var entries = info.status switch
        {
            SigningUp => $"{info.playerRegesteredCount}",
            Seating => $"{info.playerJoinedCount} / {info.maximumPlayerLimit}",
            Running when info.GetReJoinTimeLimit() >= 1 => $"{info.playerJoinedCount} / {info.maximumPlayerLimit}",
            Running => $"{info.playerJoinedCount}",
            _ => $"{info.playerPaticipatedCount}",
        };
        var table = info.linkedTableConfig;
        // The largest buy-in times a factor that defaults to 1: 1000 with a factor of 1.5 gives
        // 1500. The cast drops any fraction, and without a table the buy-in counts as 0.
        var startChips = (long)((table?.Settings).Double("tcbim", 1) * (table?.pokerTableInfo?.maxBuyIn ?? 0));
        var blinds = $"{Util.FormatNumber(showdown.GetCurrentSmallBlind())} / {Util.FormatNumber(showdown.GetCurrentBigBlind())}";
        var firstAnte = Util.FormatNumber(showdown.GetCurrentAnte(info.anteStartLevel));
        // Before the start the ante of the level at which antes begin is shown together with that
        // level, later the current one.
        var ante = isBefore
            ? Term("show_down/ante_from_level", ("ante", firstAnte), ("level", $"{info.anteStartLevel}"))
            : Util.FormatNumber(showdown.GetCurrentAnte());
        // The last row is the duration once the showdown has ended, else the rejoins left: 3
        // allowed and 1 used leave 2. Who is no member has used none.
        ShowdownInfoItemOptions[] rows =
        [
            new("show_down/entries", isCancelled ? "–" : entries),
            new("show_down/table_count", isCancelled ? "–" : $"{(info.status == Ended ? info.roomsCreatedCount : info.roomsCount)}"),
            new("show_down/starting_chips", Util.FormatNumber(startChips)),
            new(isBefore ? "show_down/start_blinds" : "show_down/current_blinds", isCancelled ? "–" : blinds),
            new("show_down/blind_level", Util.Duration(info.levelUpgradeTime)),
            new(isBefore ? "show_down/start_ante" : "show_down/current_ante", isCancelled ? "–" : ante),
            info.status == Ended ? new("show_down/duration", Util.Duration(info.GetTimeDuration()))
                : new("show_down/rebuys_remaining", isCancelled ? "–" : $"{info.rejoinCount - (showdown.viewer?.rejoinCount ?? 0)}"),
        ];
        _infoList.RenderItems(new DataListOptions { items = rows, componentTemplate = R.data.showdown.ShowdownInfoItem });
    }
}

/// <summary>One figure: the term of its name, and its value.</summary>
public sealed record ShowdownInfoItemOptions(string label, string value) : WidgetItemOptions;
