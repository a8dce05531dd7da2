using Avalonia.Controls;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Talk;

/// <summary>The words over the table: one bubble for each seat.</summary>
public sealed class TableTalk(PokerRoomCtrl table, Canvas air)
{
    const double FromFace = 34, FromLargeFace = 42;

    readonly Dictionary<int, PokerChatMessageCtrl> _bubbles = [];

    /// <summary>Shows what a player at the table says.</summary>
    public void Say(int seatId, ChatSaid said) => _BubbleOf(seatId)?.SetOptions(new PokerChatMessageOptions(said.Text, said.Target));

    /// <summary>Shows who is speaking, and how far he is.</summary>
    /// <param name="voice">What he says.</param>
    /// <param name="position">The seconds that have been heard; 0 while the message is on its way.</param>
    public void ShowVoice(VoiceChatEntry voice, double position) => _BubbleOf(voice.FromUserId)?.ShowVoice(voice, position);

    /// <summary>He has finished, or can't be heard.</summary>
    /// <param name="voice">What he said.</param>
    /// <param name="error">Why not.</param>
    public void EndVoice(VoiceChatEntry voice, string? error) => _BubbleOf(voice.FromUserId)?.EndVoice(voice, error);

    public void HideVoices()
    {
        foreach (var bubble in _bubbles.Values) bubble.HideVoice();
    }

    /// <summary>He has gone: over an empty seat nobody speaks.</summary>
    public void Forget(int seatId)
    {
        if (_bubbles.Remove(table.seats.PositionOf(seatId), out var bubble)) bubble.Destroy();
    }

    /// <summary>The seats have changed their places.</summary>
    public void Clear()
    {
        foreach (var bubble in _bubbles.Values) bubble.Destroy();
        _bubbles.Clear();
    }

    PokerChatMessageCtrl? _BubbleOf(string userId) => _BubbleOf(table.room?.data.seats.GetUserSeatId(userId) ?? -1);

    /// <summary>None for somebody without a seat.</summary>
    PokerChatMessageCtrl? _BubbleOf(int seatId)
    {
        if (table.seats.PositionOf(seatId) is not (>= 0 and var position)) return null;
        return _bubbles.TryGetValue(position, out var bubble) ? bubble : _bubbles[position] = _AddBubble(position, seatId);
    }

    /// <summary>
    /// Words lie above a face and begin with it. At a full table they leave the neighbours free: who sits beside the dealer has
    /// room outside, who sits lowest below.
    /// </summary>
    PokerChatMessageCtrl _AddBubble(int position, int seatId)
    {
        var (face, isFull) = (table.seats.FaceOf(seatId), table.seats.Count != 5);
        var (isOutside, isBelow) = (isFull && position is (4 or 5), isFull && position is (1 or 8));
        var isRight = face.X < TablePanel.Middle != isOutside;
        var bubble = Util.CreateInstance((isRight, isBelow) switch
        {
            (true, false) => R.data.poker.PokerChatMessageRight,
            (true, true) => R.data.poker.PokerChatMessageRightDown,
            (false, false) => R.data.poker.PokerChatMessageLeft,
            _ => R.data.poker.PokerChatMessageLeftDown,
        }, air);
        var (beside, away) = (isOutside ? 6 : isBelow ? 30 : -56, isFull && position != 0 ? FromFace : FromLargeFace);
        if (isRight) Canvas.SetLeft(bubble, face.X + beside);
        else Canvas.SetRight(bubble, air.Width - face.X + beside);
        if (isBelow) Canvas.SetTop(bubble, face.Y + away);
        else Canvas.SetBottom(bubble, air.Height - face.Y + away);
        return bubble;
    }
}
