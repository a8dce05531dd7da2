using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;
using Quillmoor.Table.Seats;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table;

/// <summary>
/// The window of one table, live or replayed. It joins the room, applies what the server tells of it and hands each topic
/// to a class of its own: seats, cards, chips, winners, the viewer's moves.
/// </summary>
public sealed partial class PokerRoomCtrl : ClosableWindowCtrl<PokerRoomOptions>
{
    const double TimeToSeeEverybody = 1;
    const long LeastForShortBlinds = 100_000;

    [Part] readonly PokerBoardCtrl _board = null!;
    [Part] readonly Panel _pots = null!;
    [Part] readonly TablePanel _bets = null!;
    [Part] readonly TablePanel _seats = null!;
    [Part] readonly PokerHandStrengthCtrl _handStrength = null!;
    [Part] readonly PokerHandNameCtrl _handName = null!;
    [Part] readonly PokerRoundNameCtrl _roundName = null!;
    [Part] readonly Button _showCardsButton = null!;
    [Part] readonly Panel _flying = null!;
    [Part] readonly Panel _gifts = null!;
    [Part] readonly Canvas _talk = null!;
    [Part(In = "Room")] readonly Panel _dealerPlace = null!;
    [Part] readonly Panel _extras = null!;

    /// <summary>The open table, or null. It may be a replay, at which nobody plays.</summary>
    public static PokerRoomCtrl? instance => OpenTable.instance as PokerRoomCtrl;

    public PokerRoom? room { get; private set; }

    public Items.ItemConf? tableConf { get; private set; }

    public PokerLobbyGameTypes gameMode => tableConf?.pokerTableInfo?.GetGameMode() ?? PokerLobbyGameTypes.Default;

    /// <summary>What the viewer has chosen to do at his next turn.</summary>
    public AutoPlay autoPlay { get; } = new();

    /// <summary>
    /// What belongs to this table beside the game stands here, in the corners that are free. Features put it there when the table
    /// is joined.
    /// </summary>
    public Panel extras => _extras;

    internal PokerBoardCtrl board => _board;

    internal PokerRoomControlsCtrl controls => _controls;

    internal TableSeats seats { get; private set; } = null!;

    internal TableCards cards { get; private set; } = null!;

    internal TableChips chips { get; private set; } = null!;

    internal WinnersLoop winners { get; private set; } = null!;

    // a replay may run faster than life, and its table with it
    protected override Timeline Timeline => live is null ? GameClock.Main.Game : GameClock.Main.Real;

    public new void Run(Func<Task> step) => base.Run(step);

    public new Task Wait(double seconds) => base.Wait(seconds);

    /// <summary>"Blinds 500 / 1,000", and "Blinds 500K / 1M".</summary>
    public static string DescribeBlinds(Blinds blinds)
    {
        string Write(long chips) => blinds.Big < LeastForShortBlinds ? chips.ToString("N0") : Util.FormatNumber(chips);
        return Term("room/blinds", ("small", Write(blinds.Small)), ("big", Write(blinds.Big)));
    }

    /// <summary>Shows the table as the room is now, after the player has sat down or stood up.</summary>
    public void CallJoinPokerRoomCallbackAfterRejoin(IOResponse? reply = null)
    {
        _FinishHand();
        cards.EndDealing();
        chips.Clear();
        _ShowRoom(reply);
    }

    public override void Close()
    {
        if (!IsWindowCloseCalled()) _OnWindowClose();
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        dealer = Util.CreateInstance(R.data.dealer.Dealer, _dealerPlace);
        UpdateDealerView();
        _dealerPlace.Background = Avalonia.Media.Brushes.Transparent;
        _dealerPlace.Tapped += (_, _) => UIController.ShowDealerMode();
        seats = new TableSeats(this, _seats, _bets);
        cards = new TableCards(this, _board, _flying, dealer);
        Follow(_board.Opened, () =>
        {
            if (_isBoardAwaited) ShowHandStrength();
        });
        chips = new TableChips(this, _bets, _pots, _flying);
        winners = new WinnersLoop(this);
        gifts = new TableGifts(this, _gifts);
        talk = new TableTalk(this, _talk);
        WhenDestroyed(PlatformServices.Screen.KeepOn().Dispose); // who waits for his turn touches nothing
        _messageButton.Click += (_, _) => _HideMessage(MessageEnd.Taken);
        _messageCloseButton.Click += (_, _) => _HideMessage(MessageEnd.Declined);
        _showCardsButton.Click += (_, _) => _OnClickShowCardsButton();
        _AttachControls();
    }

    protected override void _SetOptions(PokerRoomOptions options)
    {
        if (string.IsNullOrEmpty(options.replayId)) live ??= new LiveTable(this);
        OpenTable.instance = this;
        _SetTableId(options);
        seats.RenderAll();
        _autoPlayOptions.SetOptions(new PokerAutoPlayOptionsOptions(this));
        live?.Join(options);
        OnComponentActive.Tell(true);
        SoundController.instance.StopBackgroundSounds(2);
        Follow(Main.instance?.Second, _OnTimerTick);
        Follow(SharedState.AskAgain, _OnLineBack);
        NetworkLatencyWindowCtrl.instance?.HideWindow(logAnalytics: true);
        if (options.hasReplayControls) _ShowReplayControls(options);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        winners.Cancel();
        if (instance == this) OpenTable.instance = null;
        live?.End();
        PokerTableLeaveOptionsCtrl.instance?.Close();
        MetroOverlayManager.instance.CloseActiveWindow();
    }

    void _SetTableId(PokerRoomOptions options)
    {
        var tableId = options.tableId > 0 ? options.tableId : PokerRoom.TableIdOf(options.replayId ?? options.roomId);
        tableConf = Items.instance.GetItem(tableId) ?? tableConf;
        if (tableConf?.pokerTableInfo is { } table)
        {
            FeltArt.SetFelt(this, table.tableColorCenter);
            CardArt.SetPack(this, table.themeId);
        }
        _controls.SetOptions(new PokerRoomControlsOptions(this));
    }

    /// <summary>Shows a room that was joined.</summary>
    internal void ShowRoom(PokerRoom joined, IOResponse? reply)
    {
        _isJustLoaded = true;
        room = joined;
        _ShowRoom(reply);
    }

    /// <summary>Shows a room from the start, whatever was to be seen before.</summary>
    internal void ShowRoomAnew(PokerRoom joined)
    {
        room = joined;
        winners.Cancel();
        chips.Clear();
        cards.Clear();
        _shownTurn = -1;
        ShowRoom(joined, null);
    }

    void _ShowRoom(IOResponse? reply)
    {
        if (IsDestroyed || room is null || tableConf is null && (tableConf = room.info.tableInfo) is null) return;
        IsHandOver = room.data.game.timeEnd > 0;
        IsHandOnFelt = room.data.game.IsPlaying() && !IsHandOver;
        if (!IsHandOnFelt) cards.Clear(); // the board is empty, and so are all hands
        room.data.seats.UpdateViewerSeatId();
        if (!room.data.IsViewerPlaying()) room.data.game.RemoveViewerCards(); // left from an earlier visit
        room.data.game.ReEvaluateLivePots(processReturns: false);
        _RenderPokerSeats();
        cards.ShowOtherPlayerCards(room.data.game.openCards);
        Run(async () =>
        {
            // names and faces may still arrive
            await Wait(TimeToSeeEverybody);
            _RenderPokerSeats();
        });
        live?.BeginAt(room, reply);
        _controls.Refresh();
        OpenTable.Changed.Tell();
    }

    /// <summary>Draws everything from the room model, at once.</summary>
    void _RenderPokerSeats()
    {
        seats.RenderAll();
        cards.UpdateAll();
        for (var seatId = 0; seatId < seats.Count; seatId++) chips.Update(seatId);
        cards.RenderTableCards(atOnce: _isJustLoaded);
        chips.RenderTablePot();
        ShowHandStrength();
        UpdatePokerPlayOptions();
        UpdateAutoPlayOptions();
        _UpdateSitOutPanel();
    }

    void _OnWindowClose()
    {
        winners.Cancel();
        StopAllVoiceMessages();
        live?.Leave();
        _CloseControls();
        seats.Clear();
    }
}
