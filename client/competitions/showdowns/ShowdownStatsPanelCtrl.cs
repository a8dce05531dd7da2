namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownStatsPanelOptions(string showdownId) : WidgetItemOptions;

/// <summary>The figures of a showdown, a row for each.</summary>
public sealed class ShowdownStatsPanelCtrl : WidgetItemCtrl<ShowdownStatsPanelOptions>
{
    [Part] readonly DataListCtrl _infoList = null!;

    Showdown? _showdown;
    bool _isEntryOpen;

    protected override void _SetOptions(ShowdownStatsPanelOptions options)
    {
        if (_showdown is null && ShowdownManager.instance.GetShowdown(options.showdownId) is { } showdown)
        {
            _showdown = showdown;
            Follow(showdown.Changed, _RenderShowdownStatus);
            if (showdown.IsOpen()) Follow(Main.instance?.Second, _CheckEntry);
        }
        _RenderShowdownStatus();
    }

    /// <summary>The entry closes without any news.</summary>
    void _CheckEntry()
    {
        if (_isEntryOpen != _IsEntryOpen(_showdown!.ShowdownInfo)) _RenderShowdownStatus();
    }

    static bool _IsEntryOpen(ShowdownInfo info) => info.status != "r" || info.GetReJoinTimeLimit() >= 1;

    void _RenderShowdownStatus()
    {
        if (_showdown is not { ShowdownInfo: var info } showdown) return;
        _isEntryOpen = _IsEntryOpen(info);
        var (isBefore, isCancelled) = (info.status is "" or "a", info.status == "c");
        var entries = info.status switch
        {
            "" => $"{info.playerRegesteredCount}",
            "a" => $"{info.playerJoinedCount} / {info.maximumPlayerLimit}",
            "r" when info.GetReJoinTimeLimit() >= 1 => $"{info.playerJoinedCount} / {info.maximumPlayerLimit}",
            "r" => $"{info.playerJoinedCount}",
            _ => $"{info.playerPaticipatedCount}",
        };
        var table = info.linkedTableConfig;
        var startChips = (long)(CatalogueFields.ToFraction(table?.data["C"].Text("tcbim"), 1) * (table?.pokerTableInfo?.maxBuyIn ?? 0));
        ShowdownInfoItemOptions[] rows =
        [
            new(info.status == "" ? "show_down/signed_players" : "show_down/entries", isCancelled ? "–" : entries),
            new("show_down/table_count", isCancelled ? "–" : $"{(info.status == "e" ? info.roomsCreatedCount : info.roomsCount)}"),
            new("show_down/starting_chips", Util.FormatNumber(startChips)),
            new(isBefore ? "show_down/start_blinds" : "show_down/current_blinds", isCancelled ? "–" : $"{Util.FormatNumber(showdown.GetCurrentSmallBlind())} / {Util.FormatNumber(showdown.GetCurrentBigBlind())}"),
            new("show_down/blind_level", Util.Duration(info.levelUpgradeTime)),
            .. _Ante(showdown) is { } ante ? [new("show_down/current_ante", isCancelled ? "–" : ante, "room/ante_duty")] : Array.Empty<ShowdownInfoItemOptions>(),
            info.status == "e" ? new("show_down/duration", Util.Duration(info.GetTimeDuration()))
                : new("show_down/rebuys_remaining", isCancelled || !_isEntryOpen ? "–" : $"{info.rejoinCount - (showdown.viewer?.rejoinCount ?? 0)}"),
        ];
        _infoList.RenderItems(new DataListOptions { items = rows, componentTemplate = R.data.showdown.ShowdownInfoItem });
    }

    /// <summary>The ante of this level, or the first one and when it comes. Null where there is none at all.</summary>
    static string? _Ante(Showdown showdown)
    {
        var (level, first) = (showdown.ShowdownStats.level, showdown.ShowdownInfo.anteStartLevel);
        if (showdown.GetCurrentAnte(Math.Max(first, level)) is not (> 0 and var chips)) return null;
        var ante = Util.FormatNumber(chips);
        return level < first ? Term("show_down/ante_from_level", ("ante", ante), ("level", $"{first}")) : ante;
    }
}

/// <summary>One figure: the term of its name, its value, and the term that says what it is where not everybody knows.</summary>
public sealed record ShowdownInfoItemOptions(string label, string value, string? hint = null) : WidgetItemOptions;
