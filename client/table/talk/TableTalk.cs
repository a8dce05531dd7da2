using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Table.Talk;

/// <summary>The words over the table: one bubble for each seat.</summary>
public sealed class TableTalk
{
    const double AboveFace = 34, BesideFace = 6, OwnBesideFace = -38; // the player's own words end before his cards
    const double OutsideFace = 38, AboveMiddle = 40, OverName = 20, Distance = 6;

    /// <summary>Where the bubble of each place goes: to the right or left of the face, above it or over the name, where neighbours sit close above and below.</summary>
    static readonly string[] _alignments = ["RA", "RA", "RN", "RA", "RA", "LA", "LA", "LN", "LA"];

    /// <summary>The places at the left and at the right, from the lowest up.</summary>
    static readonly int[][] _sides = [[1, 2, 3, 4], [8, 7, 6, 5]];

    readonly Dictionary<int, Bubble> _bubbles = [];
    readonly PokerRoomCtrl _table;
    readonly Canvas _air;
    readonly Control _ownHand;

    /// <param name="table">The table.</param>
    /// <param name="air">Where the words lie.</param>
    /// <param name="ownHand">What the viewer reads of his own hand: his words lie above it.</param>
    public TableTalk(PokerRoomCtrl table, Canvas air, Control ownHand)
    {
        (_table, _air, _ownHand) = (table, air, ownHand);
        ownHand.PropertyChanged += (_, change) =>
        {
            if (change.Property == Visual.OpacityProperty || change.Property == Visual.BoundsProperty) Arrange();
        };
    }

    /// <summary>Shows what a player at the table says.</summary>
    public void Say(int seatId, ChatSaid said)
    {
        _BubbleOf(seatId)?.SetOptions(new PokerChatMessageOptions(said.Text) { targetUserId = said.Target });
        Arrange();
    }

    /// <summary>Shows who is speaking, and how far he is.</summary>
    /// <param name="voice">What he says.</param>
    /// <param name="position">The seconds that have been heard; 0 while the message is on its way.</param>
    public void ShowVoice(VoiceChatEntry voice, double position)
    {
        _BubbleOf(voice.FromUserId)?.ShowVoice(voice, position);
        Arrange();
    }

    /// <summary>He has finished, or can't be heard.</summary>
    /// <param name="voice">What he said.</param>
    /// <param name="error">Why not.</param>
    public void EndVoice(VoiceChatEntry voice, string? error) => _BubbleOf(voice.FromUserId)?.EndVoice(voice, error);

    public void HideVoices()
    {
        foreach (var bubble in _bubbles.Values) bubble.View.HideVoice();
    }

    /// <summary>The seats have changed their places, or a player has gone.</summary>
    public void Clear()
    {
        foreach (var bubble in _bubbles.Values) bubble.View.Destroy();
        _bubbles.Clear();
    }

    PokerChatMessageCtrl? _BubbleOf(string userId) => _BubbleOf(_table.room?.data.seats.GetUserSeatId(userId) ?? -1);

    /// <summary>None for somebody without a seat.</summary>
    PokerChatMessageCtrl? _BubbleOf(int seatId)
    {
        if (_table.seats.PositionOf(seatId) is not (>= 0 and var position)) return null;
        if (!_bubbles.TryGetValue(position, out var bubble)) _bubbles[position] = bubble = _AddBubble(position, seatId);
        return bubble.View;
    }

    Bubble _AddBubble(int position, int seatId)
    {
        var isLarge = _table.seats.Count == 5 || position == 0;
        var (isRight, isOverName) = (_alignments[position][0] == 'R', _alignments[position][1] == 'N' && _table.seats.Count != 5);
        var bubble = Util.CreateInstance((isRight, isOverName) switch
        {
            (true, false) => R.data.poker.PokerChatMessageRight,
            (true, true) => R.data.poker.PokerChatMessageRightDown,
            (false, false) => R.data.poker.PokerChatMessageLeft,
            _ => R.data.poker.PokerChatMessageLeftDown,
        }, _air);
        bubble.SizeChanged += (_, _) => Arrange();
        return new Bubble(bubble, seatId, isRight, isOverName, isLarge ? AboveFace * 1.25 : AboveFace);
    }

    /// <summary>Where the words of a place begin beside the face, and where they end at it. Open cards lie above the name: then the words lie over that.</summary>
    (double Beside, double Edge, bool GrowsUp) _PlaceOf(int position, Bubble bubble)
    {
        var face = _table.seats.FaceOf(bubble.Seat);
        if (position == 0) return (OwnBesideFace, _ownHand.Opacity > 0 ? _ownHand.Bounds.Top - Distance : face.Y - bubble.AboveFace, true);
        if (_table.cards.IsOpen(bubble.Seat)) return (OutsideFace, face.Y - OverName, false);
        return bubble.IsOverName ? (OutsideFace, face.Y - AboveMiddle, false) : (BesideFace, face.Y - bubble.AboveFace, true);
    }

    /// <summary>Puts all words in their places. When neighbours speak at once, those of the upper one make way upwards.</summary>
    internal void Arrange()
    {
        foreach (var side in _sides.Append([0]))
        {
            var end = _air.Height;
            foreach (var position in side)
            {
                if (!_bubbles.TryGetValue(position, out var bubble) || !bubble.View.isShown) continue;
                var (beside, edge, growsUp) = _PlaceOf(position, bubble);
                var (face, height) = (_table.seats.FaceOf(bubble.Seat), bubble.View.Bounds.Height);
                if (bubble.IsRight) Canvas.SetLeft(bubble.View, face.X + beside);
                else Canvas.SetRight(bubble.View, _air.Width - face.X + beside);
                var top = Math.Max(0, Math.Min(edge - (growsUp ? height : 0), end - height));
                Canvas.SetTop(bubble.View, top);
                end = top - Distance;
            }
        }
    }

    /// <param name="View">What is seen.</param>
    /// <param name="Seat">Who speaks.</param>
    /// <param name="IsRight">Whether it begins at the face and reaches to the right.</param>
    /// <param name="IsOverName">Whether it lies over his name, as his neighbours sit close.</param>
    /// <param name="AboveFace">How high above the middle of the face it ends otherwise.</param>
    sealed record Bubble(PokerChatMessageCtrl View, int Seat, bool IsRight, bool IsOverName, double AboveFace);
}
