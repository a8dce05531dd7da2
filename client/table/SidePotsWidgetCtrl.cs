/*
 * Shows the pots of the table in front as a list with the players' shares, and their total in a
 * separate header panel. Pot updates, new turns and payouts each lead to _RenderSidePots, which
 * builds the whole list anew from the room model. Wins don't come from that model: the widget
 * collects them in _paid as they are told, and joins them to the shares by seat and pot index. The
 * options then carry pot and shares down to the item views, which keep no state of the game.
 */
using Avalonia.Controls;
using Avalonia.Controls.Shapes;
using Quillmoor.Art;

namespace Quillmoor.Table;

public sealed record SidePotsWidgetOptions : WidgetItemOptions
{
    /// <summary>Whether the next hand closes the panel.</summary>
    public bool autoClose { get; init; }
}

/// <summary>The pots of the running hand: who has how much in them, who is out, and in the end who wins what.</summary>
public sealed class SidePotsWidgetCtrl : WidgetItemCtrl<SidePotsWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    /// <summary>
    /// Wins told since the last HandBegan. They outlive the end of a hand, so the results can still
    /// be read until the next one starts.
    /// </summary>
    readonly List<PokerRoom.WinnerData> _paid = [];

    public static SidePotsWidgetCtrl? instance => Shown<SidePotsWidgetCtrl>();

    protected override void OnCreated()
    {
        Follow(PokerRoomCtrl.OnUpdateLivePots, _RenderSidePots);
        Follow(PokerRoomCtrl.Front?.OnEventShown, _OnRoomUpdate);
        Follow(PokerRoomCtrl.OnUpdateWinnerChips, _OnUpdateWinnerChips);
    }

    protected override void _SetOptions(SidePotsWidgetOptions options) => _RenderSidePots();

    void _OnRoomUpdate(TableEvent happened)
    {
        if (happened is HandBegan)
        {
            // Clearing draws nothing by itself: wins already on view stay there until the next
            // render.
            _paid.Clear();
            if (Options?.autoClose == true) Close();
        }
        // The time left is worked out during a render, so a new turn needs one even when no chips
        // have moved.
        if (happened is TurnBegan) _RenderSidePots();
    }

    void _OnUpdateWinnerChips(PokerRoom.WinnerData winner)
    {
        // Must come before the render, which looks the win up in this list.
        _paid.Add(winner);
        _RenderSidePots();
    }

    void _RenderSidePots()
    {
        // Without a table or its room data the list stays as it was last drawn.
        if (PokerRoomCtrl.Front is not { room.data: { } data } table) return;
        // 15 seconds stand in when the table's configuration is missing.
        var seconds = table.tableConf?.pokerTableInfo?.moveTimeout ?? 15;
        SidePotItemOptions[] pots = [.. data.game.livePots.list.Select(pot => new SidePotItemOptions(pot,
            [.. PotShare.Of(data, pot, seconds, table.GetTimeNow()).Select(share => new SidePotSeatItemOptions(share, _WonBy(share.Seat, pot.potIndex)))]))];
        _list.RenderItems(new DataListOptions { itemsList = pots, componentTemplate = R.data.poker.SidePotItem });
    }

    /// <summary>
    /// -1 means that no win is recorded for the seat. The item tests for more than 0, so a win of 0
    /// in this pot looks the same as none.
    /// </summary>
    long _WonBy(int seat, int pot) => _paid.Find(winner => winner.seatId == seat)?.GetWinnerChipsInPot(pot) ?? -1;
}

public sealed record SidePotItemOptions(PokerRoom.PotInfo Pot, IReadOnlyList<SidePotSeatItemOptions> Shares) : BaseComponentOptions;

/// <summary>One pot.</summary>
public sealed class SidePotItemCtrl : DataListItemCtrl<SidePotItemOptions>
{
    [Part] readonly StackArt _icon = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _value = null!;
    [Part] readonly DataListCtrl _playerThumbs = null!;

    protected override void _SetOptions(SidePotItemOptions options)
    {
        var pot = options.Pot;
        _icon.Chips = pot.cashSelf;
        _name.Text = pot.GetPotName();
        _value.Text = Util.FormatTableChips(pot.cashSelf);
        // Marks the last pot, and only if there are several: of three pots the one with index 2,
        // while a single pot stays unmarked.
        Classes.Set("now", pot.potsCount > 1 && pot.potIndex == pot.potsCount - 1);
        _playerThumbs.RenderItems(new DataListOptions { itemsList = options.Shares, componentTemplate = R.data.poker.SidePotSeatItem });
    }
}

/// <param name="Share">What he has in the pot.</param>
/// <param name="Won">What he has got out of it; -1 for nothing.</param>
public sealed record SidePotSeatItemOptions(PotShare Share, long Won) : BaseComponentOptions;

/// <summary>A player with chips in a pot.</summary>
public sealed class SidePotSeatItemCtrl : DataListItemCtrl<SidePotSeatItemOptions>
{
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly Arc _progressRim = null!;
    [Part] readonly Border _statusContainer = null!;
    [Part] readonly TextBlock _status = null!;
    [Part] readonly TextBlock _cash = null!;

    protected override void _SetOptions(SidePotSeatItemOptions options)
    {
        var (share, hasWon) = (options.Share, options.Won > 0);
        _thumb.ShowPlayer(share.User);
        ToolTip.SetTip(this, Util.GetPlayerName(share.User));
        _progressRim.IsVisible = share.TimeLeft > 0;
        // TimeLeft is a fraction of the full circle: 0.25 gives 90 degrees.
        _progressRim.SweepAngle = share.TimeLeft * 360;
        // A win hides the note, and below its amount takes the place of the chips put in.
        _statusContainer.IsVisible = share.Note is not null && !hasWon;
        _status.Text = share.Note is null ? null : Term(share.Note);
        _cash.Text = hasWon ? $"+{Util.FormatNumber(options.Won)}" : Util.FormatNumber(share.Chips);
        // Compares the keys of the terms, not the translated text, so this holds in every
        // language.
        var isOut = share.Note is "room/folded" or "common/waiting";
        Classes.Set("out", isOut);
        _statusContainer.Classes.Set("off", isOut);
        _cash.Classes.Set("soft", !hasWon);
        _cash.Classes.Set("money", hasWon);
    }
}

public sealed record SidePotsHeaderPanelOptions : WidgetItemOptions;

/// <summary>What lies in all pots together.</summary>
public sealed class SidePotsHeaderPanelCtrl : WidgetItemCtrl<SidePotsHeaderPanelOptions>
{
    [Part] readonly Amount _totalPot = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.OnUpdateLivePots, _Update);

    protected override void _SetOptions(SidePotsHeaderPanelOptions options) => _Update();

    /// <summary>
    /// Shows 0 while there is no table in front or it has no room yet.
    /// </summary>
    void _Update() => _totalPot.Text = $"{PokerRoomCtrl.Front?.room?.data.game.livePots.GetTotalPot() ?? 0:N0}";
}
