/*
 * Shows the pots of the running hand as nested lists: a row for each pot, and in it an item for
 * each share. Pot updates, winner events and the start of a turn all lead to _RenderSidePots,
 * which builds the option records anew from the table's data. Winner events are gathered in
 * _called and _paid, which are emptied when the next hand begins. The seat items draw the shares
 * and run their own countdown between renders. A separate header panel prints the sum of all pots.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Shapes;
using Quillmoor.Art;
using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Panels;

public sealed record SidePotsWidgetOptions : WidgetItemOptions
{
    /// <summary>Whether the next hand closes the panel.</summary>
    public bool autoClose { get; init; }
}

/// <summary>The pots of the running hand: who has how much in them, who is out, and in the end who wins what.</summary>
public sealed class SidePotsWidgetCtrl : WidgetItemCtrl<SidePotsWidgetOptions>
{
    const double SecondsToSeeAll = 1, FadeAtEnd = 40;

    [Part] readonly DataListCtrl _list = null!;

    /// <summary>
    /// _called decides who gets the golden ring, _paid the amount that is shown as won. A winner
    /// can be in the first and not yet in the second.
    /// </summary>
    readonly List<PokerRoom.WinnerData> _called = [], _paid = [];

    public static SidePotsWidgetCtrl? instance => Shown<SidePotsWidgetCtrl>();

    /// <summary>Something for the player to do comes where the panel has opened by itself.</summary>
    internal static void MakeRoom()
    {
        // A panel without autoClose stays open.
        if (instance is { Options.autoClose: true } open) open.Close();
    }

    protected override void OnCreated()
    {
        Follow(PokerRoomCtrl.OnUpdateLivePots, _RenderSidePots);
        Follow(PokerRoomCtrl.instance?.OnEventShown, _OnRoomUpdate);
        Follow(PokerRoomCtrl.OnUpdateWinnerInfo, winner => _Mark(_called, winner));
        Follow(PokerRoomCtrl.OnUpdateWinnerChips, winner => _Mark(_paid, winner));
    }

    protected override void _SetOptions(SidePotsWidgetOptions options) => _RenderSidePots();

    void _OnRoomUpdate(TableEvent happened)
    {
        if (happened is HandBegan)
        {
            // _WonBy matches by seat and pot index alone, so entries left from the last hand would
            // mark whoever has that seat in the new one.
            _called.Clear();
            _paid.Clear();
            if (Options?.autoClose == true) Close();
        }
        // The rings start from the time left when they are rendered, so a new turn needs a render
        // even if no chips have moved.
        if (happened is TurnBegan) _RenderSidePots();
    }

    void _Mark(List<PokerRoom.WinnerData> winners, PokerRoom.WinnerData winner)
    {
        winners.Add(winner);
        _RenderSidePots();
    }

    void _RenderSidePots()
    {
        if (PokerRoomCtrl.instance is not { room.data: { } data } table) return;
        // The same length of a turn goes to PotShare.Of and to the ring's countdown, so that both
        // keep one pace; it is 15 seconds when the table's configuration is missing.
        var seconds = table.tableConf?.pokerTableInfo?.moveTimeout ?? 15;
        // From 0 up counts as being called a winner, since _WonBy gives -1 for a seat without an
        // entry. The seat item shows winnings only above 0.
        SidePotSeatItemOptions Describe(PotShare share, int pot) =>
            new(share, seconds, IsWinner: _WonBy(_called, share.Seat, pot) >= 0, Won: _WonBy(_paid, share.Seat, pot));
        SidePotItemOptions[] pots =
        [
            .. data.game.livePots.list.Select(pot => new SidePotItemOptions(pot,
                [.. PotShare.Of(data, pot, seconds, table.GetTimeNow()).Select(share => Describe(share, pot.potIndex))])),
        ];
        // Has to be read before RenderItems changes the count. Going from one pot to two scrolls
        // the list; drawing the same two again leaves it where the player has put it.
        var hasNew = pots.Length > _list.GetItemsCount();
        _list.RenderItems(new DataListOptions { itemsList = pots, componentTemplate = R.data.poker.SidePotItem });
        if (hasNew) Run(_ShowLastPot);
    }

    /// <summary>
    /// The pot that still grows is the last one; of many it is out of sight. It is brought above the edge where the list fades.
    /// </summary>
    async Task _ShowLastPot()
    {
        await Wait(SecondsToSeeAll);
        // The last index is read after the wait, because the pots may have changed meanwhile;
        // without a row there, nothing scrolls.
        if (_list.GetInstance(_list.GetItemsCount() - 1) is not { } row) return;
        // The rectangle is the row's size with 40 more below: a row 60 high asks for 100 to be in
        // view.
        row.BringIntoView(new Rect(row.Bounds.Size).Inflate(new Thickness(0, 0, 0, FadeAtEnd)));
    }

    /// <summary>
    /// Find stops at the seat's first entry, and that one is asked for the pot. The -1 keeps "no
    /// entry" apart from a win of 0.
    /// </summary>
    static long _WonBy(List<PokerRoom.WinnerData> winners, int seat, int pot) =>
        winners.Find(winner => winner.seatId == seat)?.GetWinnerChipsInPot(pot) ?? -1;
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
        // Of three pots only the one with index 2 is marked; a single pot is not, as there is
        // nothing to tell it from.
        Classes.Set("now", pot.potsCount > 1 && pot.potIndex == pot.potsCount - 1);
        _playerThumbs.RenderItems(new DataListOptions { itemsList = options.Shares, componentTemplate = R.data.poker.SidePotSeatItem });
    }
}

/// <param name="Share">What he has in the pot.</param>
/// <param name="Seconds">How long a player may think.</param>
/// <param name="IsWinner">Whether he was called out for it.</param>
/// <param name="Won">What he has got out of it; -1 for nothing.</param>
public sealed record SidePotSeatItemOptions(PotShare Share, double Seconds, bool IsWinner, long Won) : BaseComponentOptions;

/// <summary>A player with chips in a pot.</summary>
public sealed class SidePotSeatItemCtrl : DataListItemCtrl<SidePotSeatItemOptions>
{
    const double SecondsPerRingStep = 0.2;

    [Part] readonly Avatar _thumb = null!;
    [Part] readonly Arc _progressRim = null!;
    [Part] readonly Border _blindIcon = null!;
    [Part] readonly TextBlock _blind = null!;
    [Part] readonly Border _statusContainer = null!;
    [Part] readonly TextBlock _status = null!;
    [Part] readonly TextBlock _cash = null!;

    /// <summary>
    /// The number of the latest ring. A countdown that finds another number here than its own
    /// stops, so an old one can't move the arc of a newer state.
    /// </summary>
    int _turn;

    protected override void _SetOptions(SidePotSeatItemOptions options)
    {
        // Both -1 and 0 mean not won, so until a win is paid the item shows the chips that the
        // player has in the pot.
        var (share, hasWon) = (options.Share, options.Won > 0);
        _thumb.ShowPlayer(share.User);
        ToolTip.SetTip(this, Util.GetPlayerName(share.User));
        _blind.Text = PokerSeatItemCtrl.MarkOf(share.Blind);
        _blindIcon.IsVisible = share.Blind != BlindKind.None;
        _ShowRing(options);
        _statusContainer.IsVisible = share.Note is not null && !hasWon;
        _status.Text = share.Note is null ? null : Term(share.Note);
        _cash.Text = hasWon ? $"+{Util.FormatNumber(options.Won)}" : Util.FormatNumber(share.Chips);
        // Compares the keys, not the translated text, so it holds in every language.
        var isOut = share.Note is "room/did_fold" or "common/waiting";
        Classes.Set("out", isOut);
        _statusContainer.Classes.Set("off", isOut);
        _cash.Classes.Set("soft", !hasWon);
        _cash.Classes.Set("money", hasWon);
    }

    /// <summary>Full and golden for a winner; it runs down while a player thinks.</summary>
    void _ShowRing(SidePotSeatItemOptions options)
    {
        // The number goes up even when no new countdown follows: otherwise an old one would go on
        // shrinking the full ring of a winner.
        var (turn, left) = (++_turn, options.IsWinner ? 1 : options.Share.TimeLeft);
        Classes.Set("won", options.IsWinner);
        _progressRim.IsVisible = left > 0;
        // The time left is a part of the whole turn, so 0.25 gives an arc of 90 degrees.
        _progressRim.SweepAngle = left * 360;
        if (left > 0 && !options.IsWinner) Run(() => _RunDown(left, options.Seconds, turn));
    }

    async Task _RunDown(double left, double seconds, int turn)
    {
        // Each step takes off the part of the turn that its wait lasts: for 15 seconds that is 0.2
        // / 15, about 0.013, so a full ring takes some 75 steps.
        for (; left > 0 && turn == _turn; left -= SecondsPerRingStep / seconds)
        {
            _progressRim.SweepAngle = left * 360;
            await Wait(SecondsPerRingStep);
        }
    }
}

public sealed record SidePotsHeaderPanelOptions : WidgetItemOptions;

/// <summary>What lies in all pots together.</summary>
public sealed class SidePotsHeaderPanelCtrl : WidgetItemCtrl<SidePotsHeaderPanelOptions>
{
    [Part] readonly Amount _totalPot = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.OnUpdateLivePots, _Update);

    protected override void _SetOptions(SidePotsHeaderPanelOptions options) => _Update();

    void _Update() => _totalPot.Text = $"{PokerRoomCtrl.instance?.room?.data.game.livePots.GetTotalPot() ?? 0:N0}";
}
