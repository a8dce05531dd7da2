using Quillmoor.Social;
using Quillmoor.Table.Model;
using Quillmoor.Table.Talk;

namespace Quillmoor.Table;

// What is said and given at the table.
partial class PokerRoomCtrl
{
    internal TableTalk talk { get; private set; } = null!;

    internal TableGifts gifts { get; private set; } = null!;

    public void RemoveAllGiftsOnSelfJoin() => gifts.Clear();

    /// <summary>What goes with the box or the card of a player: the back key takes it away first.</summary>
    static bool _TryCloseTalk()
    {
        if (ChatOptionsPanelCtrl.instance is not { } box || !box.IsWidgetOpen()) return false;
        box.OClickCloseButton();
        return true;
    }

    /// <summary>
    /// What somebody says who sits here becomes a bubble at his seat and a line of the story. Who is blocked is only named there;
    /// who watches is read in the chat.
    /// </summary>
    internal void ShowChatMessage(JsonObject line)
    {
        var settings = User.instance.settings;
        if (!settings.showTableChat || _ReadLine(line) is not { } said) return;
        if (room!.data.seats.GetUserSeatId(said.User) is not (>= 0 and var seat)) return;
        var isBlocked = User.instance.blocked.IsUserBlocked(said.User);
        Log(said, isTold: !isBlocked);
        if (isBlocked) return;
        var isVoiceOfOther = said.VoiceId.Length > 0 && said.User != User.instance.userId;
        var isHeard = isVoiceOfOther && settings.enableVoiceChatSounds;
        if (isHeard) _QueueVoice(new VoiceChatEntry(said.VoiceId, said.User, said.VoiceSeconds));
        else talk.Say(seat, said);
    }

    ChatSaid? _ReadLine(JsonObject line)
    {
        if (line.Text("f") is not { } sender) return null;
        if (line.Text("vid", "") is { Length: > 0 } voice)
        {
            var seconds = line.Double("vdl", 0);
            var length = Util.FormatSecondsToTime((int)Math.Ceiling(seconds));
            return new ChatSaid(sender, $"🎤 {length}", null) { VoiceId = voice, VoiceSeconds = seconds };
        }
        var text = ReadyLines.Translate(Util.DecodeEncodedNonAsciiCharacters(line.Text("m")) ?? "", line.Text("ln", ""));
        return text == "" ? null : new ChatSaid(sender, text, room!.data.seats.FindUserIDFromMessagePrefix(text));
    }

    void _ShowSent(ItemSent sent)
    {
        if (room!.data.seats.list.TryGetValue(sent.Seat, out var seat)) seats.Get(sent.Seat)?.ShowSpent(seat.cash);
        gifts.Send(sent);
    }
}
