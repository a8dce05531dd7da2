using System.Globalization;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;

namespace Quillmoor.Table.Live;

// The viewer's moves, and the watch over a server that doesn't answer them.
partial class LiveTable
{
    double _lastMoveTime = -1;

    /// <summary>The last move sent, until the table has answered.</summary>
    public Dictionary<string, string?>? LastMoveRequestParams { get; private set; }

    /// <summary>Sends a move by the socket, or as a request while that is down. Its result comes as events of the room.</summary>
    internal void SendPlayerMove(Dictionary<string, string?> move)
    {
        var socket = SocketController.instance;
        if (SocketController.LatencyMs > 0) move["_lat"] = _Text(SocketController.LatencyMs);
        if (SocketController.AverageLatency > 0) move["_lata"] = _Text(SocketController.AverageLatency);
        if (_Room?.data.ViewerInHand is { status: PokerRoom.PlayerInfo.ToAct } player)
            move["ts"] = _Text(player.options.timeStart); // late, it must not count for the next one
        _ExpectNews(0);
        _lastMoveTime = User.Now;
        LastMoveRequestParams = move;
        if (socket?.IsConnected() == true)
            socket.PythonEmit("rooms/player_move", move);
        else
            IO.Api("rooms/player_move", move, null, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });
        if (move.GetValueOrDefault("e") == AutoPlay.Fold) UIController.ShowChatSuggestion("FOLD");
    }

    public void OnClickTipDealerButton()
    {
        if (_Room is not { } room) return;
        if (room.data.seats.GetViewerSeatInfo() is { } seat && seat.cash <= _Terms?.bigBlind)
        {
            if (room.data.ViewerInHand is { } player)
                UIController.Flier(Term(player.status == PokerRoom.PlayerInfo.ToAct ? "common/trej" : "common/not_enough_chips_to_tip"));
            return;
        }
        _SendSigned("rooms/tip_dealer", reply =>
        {
            if (reply.json.Text("error") is not { } error) return;
            if (error is "nesc" or "trej")
                UIController.Flier(Term($"common/{error}"));
            else
                Util.LogError($"{Term("common/tip_dealer_error")} {error}");
        });
    }

    /// <summary>The table has heard the last move.</summary>
    internal void EndMove()
    {
        if (__Config.IS_DEV_BUILD && _lastMoveTime >= 0)
            Util.Log(FormattableString.Invariant($"roundTripTime: {User.Now - _lastMoveTime}"));
        _lastMoveTime = -1;
        LastMoveRequestParams = null;
    }

    /// <summary>The watch over a server that stops answering begins anew with each sign of life.</summary>
    void _WatchServer(TableEvent? happened)
    {
        var moveTimeout = _Terms?.moveTimeout ?? 15;
        var pause = Items.instance.GetGameConfig("NHWD", 1);
        var mover = happened is TurnBegan turn ? _Room!.data.game.players.list.GetValueOrDefault(turn.Seat) : null;
        _ExpectNews(happened switch
        {
            PlayersMissing => pause,
            TurnBegan when mover is { status: PokerRoom.PlayerInfo.ToAct } =>
                mover.options.timeStart + moveTimeout - table.GetTimeNow() + 2,
            HandEnded => pause * Math.Min(1, table.winners.GetWinners().Count) + 6,
            _ => moveTimeout,
        });
    }

    static void _ExpectNews(double seconds) => NetworkLatencyWindowCtrl.instance?.InitNetworkLatencyWindowWithDelay(seconds + 1);

    /// <summary>The server asks the viewer for his move: what he has sent before counts no more.</summary>
    internal void ForgetMove() => LastMoveRequestParams = null;

    /// <summary>The hand is over for the viewer, who has not shown his cards: now he does.</summary>
    internal void ShowCards() => _SendSigned("rooms/show_cards");

    void _SendSigned(string path, Action<IOResponse>? callback = null) =>
        IO.Api(path, new() { ["rmid"] = _Room?.roomId }, callback, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed });

    static string _Text(double number) => number.ToString(CultureInfo.InvariantCulture);
}
