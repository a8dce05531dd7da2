using Avalonia;
using Avalonia.Controls;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Talk;

/// <summary>The emojis and gifts that fly over the table, and the gift that stands at each seat.</summary>
public sealed class TableGifts(PokerRoomCtrl table, Panel flying)
{
    const int Dealer = -1;
    const double EmojiSize = 72, GiftSize = 38;

    static readonly Point _dealerGift = new(640, 142);

    /// <summary>The gift of each seat, and the dealer's.</summary>
    readonly Dictionary<int, TableGiftItemCtrl> _tableGiftItems = [];

    public TableGiftItemCtrl? Get(int seatId) => _tableGiftItems.GetValueOrDefault(seatId);

    /// <summary>One flies to each receiver. Who has just left gets none, and the others theirs.</summary>
    public void Send(ItemSent sent)
    {
        var settings = User.instance.settings;
        var isShown = sent.IsGift ? settings.showTableGifts : settings.enableEmoji;
        if (!isShown || table.seats.Get(sent.Seat) is null || Items.instance.GetItem(sent.Item) is not { } item) return;
        var ware = new TableWare(item);
        var seats = sent.Receivers.Select(user => table.room!.data.seats.GetUserSeatId(user));
        foreach (var seatId in seats.Where(seatId => table.seats.Get(seatId) is not null)) _Fly(sent, ware, seatId);
        if (sent.ToDealer) _Fly(sent, ware, Dealer);
    }

    /// <summary>A winner is shown: every gift has seen one more.</summary>
    public void RemoveAllGifts()
    {
        foreach (var seatId in _tableGiftItems.Keys.ToArray()) RemoveSingleGift(seatId, removeImmediately: false);
    }

    /// <summary>The player has come anew.</summary>
    public void Clear()
    {
        _tableGiftItems.Clear();
        Util.DestroyChildren(flying);
    }

    /// <summary>The seats have changed their places, and the gifts go with them.</summary>
    public void Arrange()
    {
        foreach (var (seatId, gift) in _tableGiftItems.Where(gift => gift.Key != Dealer)) gift.PlaceAt(_GiftPlaceOf(seatId));
    }

    public void RemoveSingleGift(int seatId, bool removeImmediately)
    {
        if (_tableGiftItems.TryGetValue(seatId, out var gift) && gift.RemoveCurrentGift(removeImmediately)) _tableGiftItems.Remove(seatId);
    }

    void _Fly(ItemSent sent, TableWare ware, int to)
    {
        var from = table.seats.FaceOf(sent.Seat);
        var view = Util.CreateInstance(R.data.poker.TableGiftItem, flying);
        if (sent.IsGift)
        {
            RemoveSingleGift(to, removeImmediately: true);
            _tableGiftItems[to] = view;
        }
        var target = to == Dealer ? _dealerGift : sent.IsGift ? _GiftPlaceOf(to) : table.seats.FaceOf(to);
        var (size, isOwn) = (sent.IsGift ? GiftSize : EmojiSize, sent.User == User.instance.userId);
        view.SetOptions(new TableGiftItemOptions(ware, from, target, size, sent.IsGift, isOwn));
    }

    /// <summary>At the outer edge of the face, where it hides neither name nor cards.</summary>
    Point _GiftPlaceOf(int seatId)
    {
        var (face, scale) = (table.seats.FaceOf(seatId), table.seats.Count == 5 || table.seats.PositionOf(seatId) == 0 ? 1.25 : 1);
        return face + new Vector(face.X < TablePanel.Middle ? -30 : 30, -24) * scale;
    }
}
