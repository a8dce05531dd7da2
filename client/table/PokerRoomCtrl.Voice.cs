using Quillmoor.Social;

namespace Quillmoor.Table;

/// <summary>A voice message that the table is going to hear.</summary>
/// <param name="VoiceId">The message.</param>
/// <param name="FromUserId">Who speaks.</param>
/// <param name="VoiceDataLength">Its length in seconds.</param>
public sealed record VoiceChatEntry(string VoiceId, string FromUserId, double VoiceDataLength);

// Voices at the table: one after the other, each in the bubble of who speaks.
partial class PokerRoomCtrl
{
    const double VoiceStep = 0.05;

    readonly List<VoiceChatEntry> _voiceChatQueueMap = [];

    /// <summary>Stands for the run in which voices are heard now; none in silence. One that was ended knows it by that.</summary>
    object? _voiceRun;

    public Change<VoiceChatEntry> OnRoomVoicePlayStart { get; } = new();

    public Change<string> OnRoomVoicePlayEnd { get; } = new();

    /// <summary>A message of the table is being heard, or is about to be.</summary>
    public bool IsVoicePlaying { get; private set; }

    /// <summary>What is still to be heard, the next one first.</summary>
    public IReadOnlyList<VoiceChatEntry> GetVoiceChatQueueMap() => _voiceChatQueueMap;

    /// <summary>Silence: nothing goes on, and nothing waits.</summary>
    public void StopAllVoiceMessages()
    {
        _voiceRun = null;
        _voiceChatQueueMap.Clear();
        if (IsVoicePlaying && SoundController.instance.IsVoiceChatPlayingInRoom) SoundController.instance.StopVoiceChat();
        IsVoicePlaying = false;
        talk.HideVoices();
    }

    void _QueueVoice(VoiceChatEntry entry)
    {
        _voiceChatQueueMap.Add(entry);
        _TryPlayNextVoiceFromQueue();
    }

    void _TryPlayNextVoiceFromQueue()
    {
        if (_voiceRun is not null) return;
        var run = _voiceRun = new object();
        Run(async () =>
        {
            try
            {
                while (_voiceRun == run && _voiceChatQueueMap.Count > 0) await _PlayNextVoice(run);
            }
            finally
            {
                if (_voiceRun == run) (_voiceRun, IsVoicePlaying) = (null, false);
            }
        });
    }

    async Task _PlayNextVoice(object run)
    {
        var (sounds, voices) = (SoundController.instance, VoiceChatManager.instance);
        bool MayPlay() => !sounds.IsVoiceChatPlaying() && !voices.IsRecording();
        await _Until(run, MayPlay);
        if (_voiceRun != run) return;

        var entry = _voiceChatQueueMap[0];
        talk.ShowVoice(entry, 0);
        var (clip, error) = await voices.GetAudioClip(entry.VoiceId);
        await _Until(run, MayPlay); // he may have begun to speak meanwhile
        if (_voiceRun != run) return;
        _voiceChatQueueMap.Remove(entry);
        if (clip is null)
        {
            talk.EndVoice(entry, Term(error == "vddel" ? "room/voice_chat_vddel" : "room/voice_chat_net_err"));
            return;
        }

        IsVoicePlaying = true;
        VoiceChatManager.Track("voice_play", "in_room_chat", clip);
        var source = sounds.PlayVoiceChatFromClip(clip, entry.VoiceId, playingInRoom: true);
        OnRoomVoicePlayStart.Tell(entry);
        await _FollowVoice(run, entry, source);
        while (_voiceRun == run && voices.IsRecording()) // whoever speaks himself hears the rest afterwards
        {
            sounds.StopVoiceChat();
            await _Until(run, MayPlay);
            if (_voiceRun != run) return;
            await _FollowVoice(run, entry, sounds.PlayVoiceChatFromClip(clip, entry.VoiceId, playingInRoom: true));
        }
        if (_voiceRun != run) return;
        sounds.ClearVoiceProgress(entry.VoiceId);
        IsVoicePlaying = false;
        talk.EndVoice(entry, null);
        OnRoomVoicePlayEnd.Tell(entry.VoiceId);
        await _Until(run, () => !voices.IsCommentItemQueued());
    }

    /// <summary>Shows how far a message is, until it ends or the player speaks himself.</summary>
    async Task _FollowVoice(object run, VoiceChatEntry entry, Voice source)
    {
        var (sounds, voices) = (SoundController.instance, VoiceChatManager.instance);
        while (_voiceRun == run && sounds.GetCurrentVoiceChatAudioSource() == source && !voices.IsRecording())
        {
            talk.ShowVoice(entry, source.Position);
            await Wait(VoiceStep);
            if (User.instance.settings is { showTableChat: false } or { enableVoiceChatSounds: false }) StopAllVoiceMessages();
        }
    }

    async Task _Until(object run, Func<bool> isSo)
    {
        while (_voiceRun == run && !isSo()) await Wait(VoiceStep);
    }
}
