using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Art;

namespace Quillmoor.Table.Talk;

/// <summary>The words over the table: one bubble for each seat, near his face and where it hides nothing that is read.</summary>
public sealed class TableTalk
{
    const double Step = 8, Edge = 6, Distance = 4;

    /// <summary>The corner towards the face is a sharp one, or an empty seat would seem to speak.</summary>
    const double Round = 16, Tip = 4;

    /// <summary>How far from the face the words may lie, and where they would lie best: beside its upper half.</summary>
    static readonly Rect _reach = new(-200, -176, 344, 320);
    static readonly Vector _best = new(8, -32);

    /// <summary>How bad it is to hide them.</summary>
    const double Words = 100, Numbers = 10, Backs = 3, Signs = 2;

    /// <summary>How bad it is to lie so that somebody else seems to speak.</summary>
    const double Mistaken = 1500;

    /// <summary>Where the board, the pot and the winner's name lie; the dealer with his words; the buttons at the upper edge, and those at both sides and below, which would lie over the words.</summary>
    static readonly (Rect Place, double Weight)[] _always =
    [
        (new(334, 222, 432, 212), Numbers), (new(470, 0, 160, 222), Signs), (new(0, 0, 1100, 62), Signs), (new(0, 62, 62, 104), Words), (new(1038, 62, 62, 142), Words), (new(0, 566, 172, 52), Words),
    ];

    readonly Dictionary<int, Bubble> _bubbles = [];
    readonly PokerRoomCtrl _table;
    readonly Canvas _air;
    readonly Control _ownHand;

    /// <param name="table">The table.</param>
    /// <param name="air">Where the words lie.</param>
    /// <param name="ownHand">What the viewer reads of his own hand: his words leave it free.</param>
    public TableTalk(PokerRoomCtrl table, Canvas air, Control ownHand)
    {
        (_table, _air, _ownHand) = (table, air, ownHand);
        ownHand.PropertyChanged += (_, change) =>
        {
            if (change.Property == Visual.OpacityProperty || change.Property == Visual.BoundsProperty) _PlaceOwn();
        };
    }

    /// <summary>Shows what a player at the table says.</summary>
    public void Say(int seatId, ChatSaid said)
    {
        if (_BubbleOf(seatId) is not { } bubble) return;
        bubble.View.SetOptions(new PokerChatMessageOptions(said.Text) { targetUserId = said.Target });
        _Place(bubble);
    }

    /// <summary>Shows who is speaking, and how far he is.</summary>
    /// <param name="voice">What he says.</param>
    /// <param name="position">The seconds that have been heard; 0 while the message is on its way.</param>
    public void ShowVoice(VoiceChatEntry voice, double position)
    {
        if (_BubbleOf(voice.FromUserId) is not { } bubble) return;
        var isNew = !bubble.View.isShown;
        bubble.View.ShowVoice(voice, position);
        if (isNew) _Place(bubble);
    }

    /// <summary>He has finished, or can't be heard.</summary>
    /// <param name="voice">What he said.</param>
    /// <param name="error">Why not.</param>
    public void EndVoice(VoiceChatEntry voice, string? error) => _BubbleOf(voice.FromUserId)?.View.EndVoice(voice, error);

    public void HideVoices()
    {
        foreach (var bubble in _bubbles.Values) bubble.View.HideVoice();
    }

    /// <summary>He has gone: over an empty seat nobody speaks.</summary>
    public void Forget(int seatId)
    {
        if (_bubbles.Remove(_table.seats.PositionOf(seatId), out var bubble)) bubble.View.Destroy();
    }

    /// <summary>The seats have changed their places.</summary>
    public void Clear()
    {
        foreach (var bubble in _bubbles.Values) bubble.View.Destroy();
        _bubbles.Clear();
    }

    Bubble? _BubbleOf(string userId) => _BubbleOf(_table.room?.data.seats.GetUserSeatId(userId) ?? -1);

    /// <summary>None for somebody without a seat.</summary>
    Bubble? _BubbleOf(int seatId)
    {
        if (_table.seats.PositionOf(seatId) is not (>= 0 and var position)) return null;
        if (!_bubbles.TryGetValue(position, out var bubble)) _bubbles[position] = bubble = _AddBubble(seatId);
        return bubble;
    }

    Bubble _AddBubble(int seatId)
    {
        var isRight = _table.seats.FaceOf(seatId).X < TablePanel.Middle;
        var bubble = new Bubble(Util.CreateInstance(_table.seats.PositionOf(seatId) switch
        {
            2 => R.data.poker.PokerChatMessageRightDown, // between two neighbours, his words mostly lie below his face
            7 => R.data.poker.PokerChatMessageLeftDown,
            _ => isRight ? R.data.poker.PokerChatMessageRight : R.data.poker.PokerChatMessageLeft,
        }, _air), seatId, isRight);
        bubble.View.SizeChanged += (_, _) => _Place(bubble);
        return bubble;
    }

    /// <summary>What lies there has changed: all words look for their places anew.</summary>
    internal void Arrange()
    {
        foreach (var bubble in _bubbles.Values) _Place(bubble);
    }

    /// <summary>Only his own words: those of others would move while he reads them.</summary>
    void _PlaceOwn()
    {
        if (_bubbles.TryGetValue(0, out var bubble)) _Place(bubble);
    }

    /// <summary>Tries the places around the face. The nearest one that hides nothing is best; where there is none, the one that hides least.</summary>
    void _Place(Bubble bubble)
    {
        var (size, face) = (bubble.View.Bounds.Size, _table.seats.FaceOf(bubble.Seat));
        if (!bubble.View.isShown || size.Width == 0) return;
        (Rect Place, double Weight)[] hidden = [.. _FindHidden(bubble)];
        Point[] others = [.. _table.seats.Players.Where(seat => seat.dataIndex != bubble.Seat).Select(seat => _table.seats.FaceOf(seat.dataIndex))];
        var (best, least) = (default(Rect), double.MaxValue);
        for (var x = _reach.X; x <= _reach.Right; x += Step)
        {
            for (var y = _reach.Y; y <= _reach.Bottom; y += Step)
            {
                var begin = face + (bubble.IsRight ? new Vector(x, y) : new Vector(-x - size.Width, y));
                var place = new Rect(Math.Clamp(begin.X, Edge, _air.Width - Edge - size.Width), Math.Clamp(begin.Y, Edge, _air.Height - Edge - size.Height), size.Width, size.Height);
                var corner = new Point(bubble.IsRight ? place.X : place.Right, Math.Clamp(face.Y + _best.Y, place.Y, place.Bottom));
                var cost = Point.Distance(corner, face + new Vector(bubble.IsRight ? _best.X : -_best.X, _best.Y));
                var toSpeaker = _Distance(place, face);
                if (others.Any(other => _Distance(place, other) < toSpeaker)) cost += Mistaken;
                foreach (var (other, weight) in hidden)
                {
                    var common = place.Intersect(other);
                    if (common is { Width: > 0, Height: > 0 }) cost += weight * (20 + common.Width * common.Height / 20);
                }
                if (cost < least) (best, least) = (place, cost);
            }
        }
        bubble.Place = best;
        bubble.View.CornerRadius = (bubble.IsRight, best.Center.Y > face.Y) switch
        {
            (true, true) => new(Tip, Round, Round, Round),
            (true, false) => new(Round, Round, Round, Tip),
            (false, true) => new(Round, Tip, Round, Round),
            _ => new(Round, Round, Tip, Round),
        };
        Canvas.SetLeft(bubble.View, best.X);
        Canvas.SetTop(bubble.View, best.Y);
    }

    static double _Distance(Rect words, Point face) => Point.Distance(face, new(Math.Clamp(face.X, words.X, words.Right), Math.Clamp(face.Y, words.Y, words.Bottom)));

    /// <summary>What should stay in sight, and how much.</summary>
    IEnumerable<(Rect Place, double Weight)> _FindHidden(Bubble own)
    {
        foreach (var always in _always) yield return always;
        if (_table.controls.Place.IsEffectivelyVisible) yield return (_Find(_table.controls.Place), Numbers);
        yield return (new(16, 448, _table.IsPrivate ? 220 : 164, 110), Words); // the table's code or a ranking lies there, over the words
        if (_ownHand.Opacity > 0) yield return (_Find(_ownHand), Numbers);
        foreach (var other in _bubbles.Values.Where(other => other != own && other.View.isShown)) yield return (other.Place.Inflate(Distance), Words);
        foreach (var seat in _table.seats.Players)
        {
            var bet = _table.seats.BetOf(seat.dataIndex); // he may put it in while one reads
            yield return (new Rect(bet.X - (bet.X < TablePanel.Middle ? 0 : 90), bet.Y - 15, 90, 30), Numbers);
            foreach (var part in seat.GetVisualDescendants().OfType<Control>().Where(part => part.IsEffectivelyVisible))
            {
                if (part.Name == "Plate") yield return (_Find(part), Numbers);
                else if (part.Name is "Move" or "Head") yield return (_Find(part), Signs);
                else if (part is HandArt { Cards.Length: > 0 }) yield return (_Find(part), seat.IsViewer || _table.cards.IsOpen(seat.dataIndex) ? Numbers : Backs);
            }
        }
    }

    Rect _Find(Visual part) => part.TransformToVisual(_air) is { } way ? new Rect(part.Bounds.Size).TransformToAABB(way) : default;

    /// <param name="View">What is seen.</param>
    /// <param name="Seat">Who speaks.</param>
    /// <param name="IsRight">Whether it reaches from the face to the right.</param>
    sealed record Bubble(PokerChatMessageCtrl View, int Seat, bool IsRight)
    {
        public Rect Place { get; set; }
    }
}
