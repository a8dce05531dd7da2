using Avalonia.Controls;

namespace Quillmoor.Table.Talk;

/// <summary>The words over the table: one bubble for each seat.</summary>
public sealed class TableTalk(PokerRoomCtrl table, Canvas air)
{
    const double AboveFace = 34, BesideFace = 6, OwnBesideFace = -52; // the player's own words end before his cards
    const double OutsideFace = 38, AboveMiddle = 40, Distance = 6;

    /// <summary>Where the bubble of each place goes: to the right or left of the face, above it or over the name, where neighbours sit close above and below.</summary>
    static readonly string[] _alignments = ["RA", "RA", "RN", "RA", "RA", "LA", "LA", "LN", "LA"];

    /// <summary>The places at the left and at the right, from the lowest up.</summary>
    static readonly int[][] _sides = [[1, 2, 3, 4], [8, 7, 6, 5]];

    readonly Dictionary<int, Bubble> _bubbles = [];

    /// <summary>Shows what a player at the table says.</summary>
    public void Say(int seatId, ChatSaid said)
    {
        _BubbleOf(seatId)?.SetOptions(new PokerChatMessageOptions(said.Text) { targetUserId = said.Target });
        _KeepApart();
    }

    /// <summary>Shows who is speaking, and how far he is.</summary>
    /// <param name="voice">What he says.</param>
    /// <param name="position">The seconds that have been heard; 0 while the message is on its way.</param>
    public void ShowVoice(VoiceChatEntry voice, double position)
    {
        _BubbleOf(voice.FromUserId)?.ShowVoice(voice, position);
        _KeepApart();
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

    PokerChatMessageCtrl? _BubbleOf(string userId) => _BubbleOf(table.room?.data.seats.GetUserSeatId(userId) ?? -1);

    /// <summary>None for somebody without a seat.</summary>
    PokerChatMessageCtrl? _BubbleOf(int seatId)
    {
        if (table.seats.PositionOf(seatId) is not (>= 0 and var position)) return null;
        if (!_bubbles.TryGetValue(position, out var bubble)) _bubbles[position] = bubble = _AddBubble(position, seatId);
        return bubble.View;
    }

    Bubble _AddBubble(int position, int seatId)
    {
        var (face, isLarge) = (table.seats.FaceOf(seatId), table.seats.Count == 5 || position == 0);
        var (isRight, isOverName) = (_alignments[position][0] == 'R', _alignments[position][1] == 'N' && table.seats.Count != 5);
        var bubble = Util.CreateInstance((isRight, isOverName) switch
        {
            (true, false) => R.data.poker.PokerChatMessageRight,
            (true, true) => R.data.poker.PokerChatMessageRightDown,
            (false, false) => R.data.poker.PokerChatMessageLeft,
            _ => R.data.poker.PokerChatMessageLeftDown,
        }, air);
        var above = isLarge ? AboveFace * 1.25 : AboveFace;
        var beside = position == 0 ? OwnBesideFace : isOverName ? OutsideFace : BesideFace;
        if (isRight) Canvas.SetLeft(bubble, face.X + beside);
        else Canvas.SetRight(bubble, air.Width - face.X + beside);
        bubble.SizeChanged += (_, _) => _KeepApart();
        return new Bubble(bubble, isOverName ? face.Y - AboveMiddle : face.Y - above, GrowsUp: !isOverName);
    }

    /// <summary>When neighbours speak at once, the words of the upper one make way upwards.</summary>
    void _KeepApart()
    {
        foreach (var side in _sides.Append([0]))
        {
            var end = air.Height;
            foreach (var position in side)
            {
                if (!_bubbles.TryGetValue(position, out var bubble) || !bubble.View.isShown) continue;
                var height = bubble.View.Bounds.Height;
                var top = Math.Max(0, Math.Min(bubble.Edge - (bubble.GrowsUp ? height : 0), end - height));
                Canvas.SetTop(bubble.View, top);
                end = top - Distance;
            }
        }
    }

    /// <param name="View">What is seen.</param>
    /// <param name="Edge">Where it ends at the player's face.</param>
    /// <param name="GrowsUp">Whether that is its lower edge.</param>
    sealed record Bubble(PokerChatMessageCtrl View, double Edge, bool GrowsUp);
}
