using Avalonia.Layout;
using Quillmoor.Art;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

/// <param name="parent">The table.</param>
/// <param name="isLarge">There are few seats, with more room for each.</param>
/// <param name="freeSide">Where long words below the face have room, if they don't at both sides.</param>
public sealed record PokerSeatItemOptions(
    PokerRoomCtrl parent, bool isLarge = false, HorizontalAlignment? freeSide = null) : BaseComponentOptions;

/// <summary>
/// A player at the table. It keeps no model of its own: each time it is shown it reads the room again.
/// </summary>
public sealed partial class PokerSeatItemCtrl : BaseComponent<PokerSeatItemOptions>
{
    const int LongestName = 15;
    const long LeastForShortNumbers = 1_000_000;
    const double TimeToCount = 0.5;
    const double SecondsPerRingStep = 0.05; // less than a pixel, and a third of the work of all frames

    static readonly string[] _states = ["folded", "allin", "away", "won", "lost"];

    [Part] readonly Seat _seat = null!;
    [Part(In = "Seat")] readonly HandArt _cards = null!;

    /// <summary>The words below the face stay until the seat is shown anew.</summary>
    bool _isLabelKept;
    long _cash = -1;
    int _turn;

    public int dataIndex { get; private set; } = -1;

    public PokerRoom.SeatInfo? GetSeatInfo() => _Table.room?.data.seats.list.GetValueOrDefault(dataIndex);

    public bool IsViewer => dataIndex == _Table.room?.data.seats.viewerSeatId;

    PokerRoomCtrl _Table => Options!.parent;

    protected override void OnCreated()
    {
        _veil.Opacity = 0;
        _face = new PlayerFace(picture => _seat.Picture = picture);
        _seat.Click += (_, _) => _OnClickSeatItem();
        _club.Click += (_, click) =>
        {
            click.Handled = true; // it lies on the seat, which would open the profile over the club
            _OnClickClanItem();
        };
        Follow(User.instance.InfoChanged, _OnUserInfoUpdate);
    }

    protected override void _SetOptions(PokerSeatItemOptions options)
    {
        var table = options.parent;
        _network.GetTimeNow = table.GetTimeNow;
        _network.FindDrops = userId => table.IsReplay ? table.room?.data.game.playerNetworkLatency.list.GetValueOrDefault(userId) : null;
        _seat.Classes.Set("large", options.isLarge);
        _seat.Classes.Set("growsleft", options.freeSide == HorizontalAlignment.Left);
        _seat.Classes.Set("growsright", options.freeSide == HorizontalAlignment.Right);
    }

    public void SetSeatInfo(int seatId)
    {
        dataIndex = seatId;
        Refresh();
    }

    /// <summary>Shows the player as the room knows him now.</summary>
    public void Refresh()
    {
        if (GetSeatInfo() is not { } seat) return;
        _ShowPlayer(seat);
        if (_cash < 0 || !_Table.AreWinnersShown) SetCash(seat.cash); // a winner's stack grows when his chips arrive
        _isLabelKept = false;
        UpdateStatusLabel();
        _UpdateProgressRing();
    }

    /// <summary>Shows what he has left after an emoji, a gift or a tip. While a hand ends that doesn't tell ahead who has won it.</summary>
    public void ShowSpent(long chips)
    {
        if (chips < _cash || !_Table.AreWinnersShown) SetCash(chips);
    }

    /// <summary>Counts the chips to a new sum.</summary>
    public void SetCash(long chips)
    {
        if (chips == _cash) return;
        var before = _cash < 0 ? chips : _cash;
        _cash = chips;
        Run(() => CountInSteps(before, chips, TimeToCount, shown =>
        {
            if (_cash == chips) _ShowChips((long)Math.Round(shown));
        }));
    }

    public void UpdateStatusLabel()
    {
        if (_Table.room is not { } room || GetSeatInfo() is null || _isLabelKept) return;
        var status = SeatStatus.Of(room, dataIndex, IsViewer,
            Items.instance.GetGameConfig("SITD", 10), (long)_Table.GetTimeNow(), _Table.SeenHand);
        _seat.Move = status.Label;
        _ShowMark(room.data.game);
        _ShowState(status.State switch
        {
            "fold" => "folded",
            "allin" => "allin",
            "satout" => "away",
            _ => status.IsGrey == true ? "folded" : null,
        });
    }

    /// <summary>Shows words that stay until the seat is shown anew: a hand at the showdown, the winner.</summary>
    public void SetStatusLabelDirect(string label, string? state)
    {
        _isLabelKept = true;
        _seat.Move = label;
        _ShowState(state);
    }

    /// <summary>Names the hand that lies open here. Who shows it as a winner still looks like one.</summary>
    public void ShowHand(string name) => SetStatusLabelDirect(name, _seat.Classes.Contains("won") ? "won" : null);

    /// <summary>Somebody else's hand was better than the one this seat shows.</summary>
    public void ShowLost()
    {
        if (_isLabelKept) _ShowState("lost");
    }

    /// <summary>The viewer's cards lie open, those of the others on their faces until they are shown.</summary>
    public void SetCards(params int[] cards)
    {
        if (!IsViewer) _cards.Marked = ""; // it may still tell how the last hand was won
        _cards.Dim = "";
        _seat.Cards = string.Join(' ', cards.Select(card => card == PokerCardItemCtrl.FaceDown ? "?" : PokerCardItemCtrl.NameOf(card)));
    }

    /// <summary>Turns the cards over; those that lie so already stay as they are.</summary>
    public void TurnCards(int[] cards)
    {
        var names = string.Join(' ', cards.Select(PokerCardItemCtrl.NameOf));
        if (_seat.Cards != names) Run(() => Turn(_cards, () => _seat.Cards = names));
    }

    /// <summary>Marks the cards that belong to the player's made hand.</summary>
    /// <param name="hand">Those cards.</param>
    /// <param name="handStrength">How strong it is.</param>
    /// <param name="besides">Cards that don't count, once that is sure.</param>
    public void SetStripes(IReadOnlyCollection<int> hand, double handStrength, IEnumerable<int>? besides = null)
    {
        _cards.Marked = string.Join(' ', hand.Select(PokerCardItemCtrl.NameOf));
        _cards.Dim = string.Join(' ', (besides ?? []).Select(PokerCardItemCtrl.NameOf));
        if (hand.Count > 0) Run(() => CountInSteps(0, handStrength, TimeToCount, mark => _cards.Mark = mark));
    }

    public void HideProgresRim()
    {
        _turn++;
        _seat.Classes.Set("acting", false);
    }

    void _ShowChips(long chips)
    {
        var isShort = _Table.tableConf?.pokerTableInfo?.minBuyIn >= LeastForShortNumbers;
        _seat.Chips = isShort ? Util.FormatChips(chips) : chips.ToString("N0");
    }

    /// <summary>The letters of a blind.</summary>
    internal static string? MarkOf(BlindKind blind) => blind switch
    {
        BlindKind.Small => Term("room/small_blind_mark"),
        BlindKind.Big => Term("room/big_blind_mark"),
        BlindKind.Join => Term("room/join_blind_mark"),
        _ => null,
    };

    void _ShowMark(PokerRoom.Game game)
    {
        var isDealer = game.IsPlaying() && dataIndex == game.Dealer; // also when he has left, and somebody else waits here
        var blind = game.players.list.ContainsKey(dataIndex) ? game.BlindOf(dataIndex) : BlindKind.None;
        _seat.Mark = isDealer ? "D" : MarkOf(blind);
    }

    void _ShowState(string? shown)
    {
        foreach (var state in _states) _seat.Classes.Set(state, state == shown);
        _ShowGrey(shown is "folded" or "away" or "lost");
    }

    /// <summary>The ring runs down while the player thinks. He who has chosen his move ahead sees none.</summary>
    void _UpdateProgressRing()
    {
        HideProgresRim();
        if (_Table.room!.data.game.players.list.GetValueOrDefault(dataIndex) is not { status: PokerRoom.PlayerInfo.ToAct } player) return;
        if (IsViewer && _Table.autoPlay.MoveFor(player.options) is not null) return;

        var timeout = Math.Max(1, _Table.tableConf?.pokerTableInfo?.moveTimeout ?? 15);
        var left = Math.Clamp(player.options.timeStart + timeout - _Table.GetTimeNow(), 0, timeout);
        var turn = _turn;
        _seat.TimeLeft = left / timeout;
        _seat.Classes.Set("acting", true);
        Run(() => _RunDown(left, timeout, turn));
        if (IsViewer) Run(() => _WarnOfTimeout(left, turn));
    }

    async Task _RunDown(double left, double timeout, int turn)
    {
        var end = Timeline.Now.TotalSeconds + left;
        while (turn == _turn && left > 0)
        {
            _seat.TimeLeft = left / timeout;
            await Wait(SecondsPerRingStep);
            left = end - Timeline.Now.TotalSeconds;
        }
    }

    /// <summary>Three taps in the last second.</summary>
    async Task _WarnOfTimeout(double left, int turn)
    {
        if (left <= 0) return;
        await Wait(left - 1);
        for (var tap = 0; tap < 3 && turn == _turn; tap++)
        {
            SoundController.instance.Play("glass_tap");
            await Wait(0.5);
        }
    }
}
