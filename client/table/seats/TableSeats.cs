using Avalonia;
using Quillmoor.Table.Felt;

namespace Quillmoor.Table.Seats;

/// <summary>The seats around the table: who sits there, and who may.</summary>
public sealed class TableSeats(PokerRoomCtrl table, TablePanel panel, TablePanel bets)
{
    readonly Dictionary<int, PokerSeatItemCtrl> _players = [];
    readonly Dictionary<int, PokerFreeSeatCtrl> _free = [];
    SeatMap _map = new(9, -1);

    public IEnumerable<PokerSeatItemCtrl> Players => _players.Values;

    public int Count => _map.Count;

    /// <summary>The player drawn at a seat, or null when it is free.</summary>
    public PokerSeatItemCtrl? Get(int seatId) => _players.GetValueOrDefault(seatId);

    public PokerSeatItemCtrl? Viewer => table.room is { } room ? Get(room.data.seats.viewerSeatId) : null;

    /// <summary>Where a seat is drawn, from 0 for the viewer clockwise to 8.</summary>
    public int PositionOf(int seatId) => _map.PositionOf(seatId);

    public Point FaceOf(int seatId) => panel.PlaceOf(PlaceOf(seatId)).Face;

    public Point BetOf(int seatId) => panel.PlaceOf(PlaceOf(seatId)).Bet;

    /// <summary>The place of a seat or bet on the panel, which counts only the seats that the table has.</summary>
    public int PlaceOf(int seatId) => _map.Count == 5 ? Array.IndexOf(SeatMap.SeatMap5Seats, PositionOf(seatId)) : PositionOf(seatId);

    /// <summary>Draws all seats anew; those who have moved change their places.</summary>
    public void RenderAll()
    {
        var map = new SeatMap(table.tableConf?.pokerTableInfo?.maxPlayerCount ?? 9, table.room?.data.seats.viewerSeatId ?? -1);
        panel.Seats = bets.Seats = map.Count == 5 ? 5 : 9;
        if (map.Count != _map.Count || map.PositionOf(0) != _map.PositionOf(0))
        {
            _map = map;
            Clear();
            table.talk.Clear();
            table.gifts.Arrange();
        }
        for (var seatId = 0; seatId < Count; seatId++) Render(seatId);
    }

    public void Render(int seatId)
    {
        if (PositionOf(seatId) < 0) return;
        if (table.room?.data.seats.list.GetValueOrDefault(seatId) is { } seat) _ShowPlayer(seatId, seat.userId);
        else _ShowFree(seatId);
    }

    public void UpdateLabels()
    {
        foreach (var player in Players) player.UpdateStatusLabel();
    }

    public void HideTurns()
    {
        foreach (var player in Players) player.HideProgresRim();
    }

    public void Clear()
    {
        foreach (var player in _players.Values) player.Destroy();
        foreach (var free in _free.Values) free.Destroy();
        _players.Clear();
        _free.Clear();
    }

    void _ShowPlayer(int seatId, string? userId)
    {
        _RemoveFree(seatId);
        if (Get(seatId) is { } former && former.UserId != userId) _RemovePlayer(seatId); // somebody else has sat down there at once
        if (!_players.TryGetValue(seatId, out var player)) player = _players[seatId] = _AddPlayer(seatId);
        player.SetSeatInfo(seatId);
        if (table.live is not null && userId is not null && userId != User.instance.userId) Util.AddToRecentPlayersList(userId);
    }

    void _ShowFree(int seatId)
    {
        _RemovePlayer(seatId);
        if (!_free.TryGetValue(seatId, out var free)) free = _free[seatId] = _AddFree(seatId);
        var hasButton = table.room?.data.game is { } game && game.IsPlaying() && game.Dealer == seatId;
        free.SetOptions(new PokerFreeSeatOptions(table.live is { CanTakeSeats: true }, table.live is { CanInvite: true }, hasButton));
    }

    PokerSeatItemCtrl _AddPlayer(int seatId)
    {
        var place = PlaceOf(seatId);
        var isViewer = PositionOf(seatId) == 0 && table.room!.data.seats.list[seatId].userId == User.instance.userId;
        var template = isViewer ? R.data.poker.PokerSeatItem_Viewer
            : _IsAtLeft(seatId) ? R.data.poker.PokerSeatItemLeft
            : R.data.poker.PokerSeatItemRight;
        var view = Util.CreateInstance(template, panel);
        TablePanel.SetSeat(view, place);
        view.SetOptions(new PokerSeatItemOptions(table, isLarge: Count == 5 && PositionOf(seatId) != 0, panel.FreeSideOf(place)));
        return view;
    }

    void _RemovePlayer(int seatId)
    {
        if (_players.Remove(seatId, out var gone))
        {
            gone.Destroy();
            table.talk.Forget(seatId);
        }
        table.cards.Forget(seatId);
    }

    PokerFreeSeatCtrl _AddFree(int seatId)
    {
        var template = _IsAtLeft(seatId) ? R.data.poker.PokerSeatItem_EmptyLeft : R.data.poker.PokerSeatItem_EmptyRight;
        var view = Util.CreateInstance(template, panel);
        TablePanel.SetSeat(view, PlaceOf(seatId));
        view.OnSit += () => table.live?.TakeSeat(seatId);
        view.OnInvite += () => table.live?.InviteFriend();
        return view;
    }

    void _RemoveFree(int seatId)
    {
        if (_free.Remove(seatId, out var view)) view.Destroy();
    }

    bool _IsAtLeft(int seatId) => FaceOf(seatId).X < TablePanel.Middle;
}
