/*
 * Plays a voice message of a feed and shows its progress, sharing SoundController and
 * VoiceChatManager with the table. A click leads to _Play, which fetches the clip and starts it,
 * or queues it while the table is playing; _OnRoomVoicePlayEnd plays the queued one later.
 * _Refresh derives button, icon and time from that shared state and starts _FollowPlayback while
 * the message is heard. Rows are reused, so after a wait the code checks that Options is still the
 * same.
 */
using Avalonia.Controls;
using Material.Icons;
using Quillmoor.Art;
using Quillmoor.Table;

namespace Quillmoor.Social;

/// <param name="voiceID">The message.</param>
/// <param name="duration">Its length in seconds.</param>
/// <param name="trigger_source">The kind of feed that it stands in.</param>
public sealed record CommentItemVoiceOptions(string voiceID, double duration, string trigger_source) : BaseComponentOptions
{
    /// <summary>False where it is only to be seen.</summary>
    public bool isGlobalVoiceChat { get; init; } = true;
}

/// <summary>A voice message in a feed. While the table plays one, it waits for its turn.</summary>
public sealed class CommentItemVoiceCtrl : BaseComponent<CommentItemVoiceOptions>
{
    /// <summary>
    /// Seconds between two looks at the position, and how near to the end counts as heard out.
    /// </summary>
    const double Step = 0.05, NearlyOver = 0.1;

    [Part] readonly Button _playButton = null!;
    [Part] readonly PathIcon _playIcon = null!;
    [Part] readonly WaveArt _playback = null!;
    [Part] readonly TextBlock _playingTimer = null!;
    [Part] readonly TextBlock _downloadingText = null!;

    /// <summary>
    /// The message that a running _FollowPlayback belongs to, or null. It keeps _Refresh from
    /// starting a second loop for it.
    /// </summary>
    string? _shownByStep;

    static SoundController Sounds => SoundController.instance;

    static VoiceChatManager Voices => VoiceChatManager.instance;

    /// <summary>
    /// Goes by the id, so it also holds while the table plays this same message.
    /// </summary>
    bool IsHeard => Options is { } options && Sounds.IsVoiceChatPlaying() && Sounds.CurrentlyPlayingVoiceID == options.voiceID;

    /// <summary>Another message waits for the table now.</summary>
    public void OnVoiceQueueCancelled() => _Refresh();

    public void OnClickButtonPlayVoice()
    {
        if (Options is not { } options) return;
        if (!options.isGlobalVoiceChat) UIController.Flier(Term("flier/voice_chat_enable_room"));
        else if (!User.instance.settings.enableVoiceChatSounds) UIController.Flier(Term("flier/voice_chat_enable"));
        else if (IsHeard) Sounds.StopVoiceChat(); // it goes on from there
        else Run(() => _Play(options));
    }

    protected override void OnCreated()
    {
        _playButton.Click += (_, _) => OnClickButtonPlayVoice();
        Follow(PokerRoomCtrl.instance?.OnRoomVoicePlayStart, _ => _Refresh());
        Follow(PokerRoomCtrl.instance?.OnRoomVoicePlayEnd, _ => _OnRoomVoicePlayEnd());
    }

    protected override void OnDestroyed()
    {
        Voices.ClearQueuedCommentItem(this);
        if (Options is not { } options) return;
        Voices.ResetQueuedCommentItemVid(options.voiceID);
        // A message that the table plays goes on without the row; one started from a feed stops
        // with it.
        if (IsHeard && !Sounds.IsVoiceChatPlayingInRoom) Sounds.StopVoiceChat();
    }

    protected override void _SetOptions(CommentItemVoiceOptions options)
    {
        // The row may still be queued for its former message. If the new one is queued too, the
        // row is entered again below.
        Voices.ClearQueuedCommentItem(this);
        // Folds the id into a number, so that the same message gets the same Note: "ab" gives 97 *
        // 31 + 98 = 3105.
        _playback.Note = options.voiceID.Aggregate(0, (sum, letter) => sum * 31 + letter);
        _downloadingText.Text = "";
        if (Voices.IsSameVoiceQueued(options.voiceID)) Voices.SetQueuedCommentItem(this, options.voiceID);
        _Refresh();
        if (Voices.IsDownloadingClipVid == options.voiceID) Run(() => _Play(options)); // the row was made anew meanwhile
    }

    async Task _Play(CommentItemVoiceOptions options)
    {
        // Marks the download for a row that is made anew: its _SetOptions finds the id here and
        // calls _Play again.
        Voices.IsDownloadingClipVid = options.voiceID;
        _playButton.IsEnabled = false;
        var (clip, error) = await Voices.GetAudioClip(options.voiceID, share =>
        {
            if (Options != options) return;
            // Runs up to 90, not 100: a share of 0.5 shows 45.0.
            _downloadingText.Text = Term("room/voice_chat_rec_downloading", ("formattedProgress", $"{share * 90:F1}"));
        });
        if (IsDestroyed || Options != options) return; // the row shows another message now
        // Another row may have begun a download meanwhile, and its mark has to stay.
        if (Voices.IsDownloadingClipVid == options.voiceID) Voices.IsDownloadingClipVid = null;
        _downloadingText.Text = clip is not null ? "" : Term(error == "vddel" ? "room/voice_chat_vddel" : "room/voice_chat_net_err");
        if (clip is null) VoiceChatManager.Track("voice_play_error", options.trigger_source);
        else if (PokerRoomCtrl.instance?.IsVoicePlaying == true) Voices.SetQueuedCommentItem(this, options.voiceID);
        else
        {
            Sounds.PlayVoiceChatFromClip(clip, options.voiceID, playingInRoom: false);
            VoiceChatManager.Track("voice_play", options.trigger_source, clip);
        }
        // Also sets the button again, which was disabled for the download.
        _Refresh();
    }

    void _OnRoomVoicePlayEnd()
    {
        if (Options is { } options && Voices.IsSameVoiceQueued(options.voiceID))
        {
            // Taken off the queue before it plays, or _Refresh would go on showing it as waiting.
            // If the table is playing again once the clip is there, _Play queues it anew.
            Voices.ClearQueuedCommentItem(this);
            Voices.ResetQueuedCommentItemVid(options.voiceID);
            Run(() => _Play(options));
        }
        _Refresh();
    }

    void _Refresh()
    {
        if (Options is not { } options) return;
        // The message waits either in the queue for feed rows or in the table's own.
        var isQueued = Voices.IsSameVoiceQueued(options.voiceID)
            || PokerRoomCtrl.instance?.GetVoiceChatQueueMap().Any(entry => entry.VoiceId == options.voiceID) == true;
        var isAtTable = IsHeard && Sounds.IsVoiceChatPlayingInRoom;
        _playButton.IsEnabled = !isQueued && !isAtTable;
        // The order counts: IsHeard is true at the table as well, so that case has to come before
        // Pause.
        _playIcon.Data = Icon.Draw(
            isQueued ? MaterialIconKind.TimerSandEmpty
            : isAtTable ? MaterialIconKind.VolumeHigh
            : IsHeard ? MaterialIconKind.Pause
            : MaterialIconKind.Play);
        if (!IsHeard) _ShowTime(options, 0);
        else if (_shownByStep != options.voiceID) Run(() => _FollowPlayback(options));
    }

    /// <summary>Shows how far it is, until it ends, pauses, or the row shows another one.</summary>
    async Task _FollowPlayback(CommentItemVoiceOptions options)
    {
        // Set before the first wait, so that a _Refresh in between finds the loop running.
        _shownByStep = options.voiceID;
        var position = 0.0;
        while (Options == options && IsHeard)
        {
            position = Sounds.GetCurrentVoiceChatAudioSource()!.Position;
            _ShowTime(options, position);
            // Recording silences a message from a feed, but not one that the table plays.
            if (Voices.IsRecording() && !Sounds.IsVoiceChatPlayingInRoom) Sounds.StopVoiceChat();
            await Wait(Step);
        }
        // A loop for another message may have put its own id here, which has to stay.
        if (_shownByStep == options.voiceID) _shownByStep = null;
        if (Options != options) return;
        // The last position read may be a step old, so the end has some slack: of 7.2 seconds,
        // anything beyond 7.1 counts as heard out and clears the progress. A pause at 3 keeps it.
        if (position > options.duration - NearlyOver && !Sounds.IsVoiceChatPlayingInRoom) Sounds.ClearVoiceProgress(options.voiceID);
        _Refresh();
    }

    void _ShowTime(CommentItemVoiceOptions options, double position)
    {
        // Position 0 stands for a message at rest: full wave, full length. Of 7.2 seconds,
        // position 1.8 gives 0.25 and a timer of 2 seconds; at rest it is 1 and 8 seconds.
        // Math.Max keeps a duration of 0 from being a divisor.
        _playback.Played = position > 0 ? position / Math.Max(options.duration, Step) : 1;
        _playingTimer.Text = Util.FormatSecondsToTime((int)Math.Ceiling(position > 0 ? position : options.duration));
    }
}
