/*
 * Records a voice message, plays it back and posts it to a feed; VoiceChatManager records and
 * posts, SoundController plays. The buttons take _currentState from Idle through Recording to
 * Recorded, then between Playing and Paused, and _Reset returns it to Idle. _recorded holds the
 * message in between, and _isBusy turns clicks away while an asynchronous step is under way. The
 * loops in _FollowRecording and _Preview watch _currentState to know when to end.
 * _UpdateRecordStatus draws the view from these fields, so it has to run after they change.
 */
using Avalonia.Controls;
using Material.Icons;
using Quillmoor.Art;
using Quillmoor.Table;

namespace Quillmoor.Social;

/// <param name="callbackOnMessageSent">Called when the others have the message.</param>
public sealed record FeedPostVoiceWidgetOptions(Action callbackOnMessageSent) : BaseComponentOptions
{
    /// <summary>Where it goes: the chat of the table, unless something else is said.</summary>
    public string feedType { get; init; } = FeedTypes.PlayerChat;

    /// <summary>Whose feed that is; nothing for the table.</summary>
    public string feedId { get; init; } = "";
}

/// <summary>Records a voice message, lets the player hear it, and sends it to the table or to his club.</summary>
public sealed class FeedPostVoiceWidgetCtrl : BaseComponent<FeedPostVoiceWidgetOptions>
{
    const double Step = 0.05;

    [Part] readonly TextBlock _infoText = null!;
    [Part] readonly Button _recordToggle = null!;
    [Part] readonly PathIcon _recordIcon = null!;
    [Part] readonly Control _recordingContainer = null!;
    [Part] readonly WaveArt _playback = null!;
    [Part] readonly TextBlock _recordingTime = null!;
    [Part] readonly Control _sendContainer = null!;
    [Part] readonly Button _playButton = null!;
    [Part] readonly PathIcon _playIcon = null!;
    [Part] readonly Button _deleteButton = null!;
    [Part] readonly Button _sendButton = null!;

    /// <summary>
    /// One loudness reading for each round of _FollowRecording. They outlive the recording, because
    /// the finished wave is drawn from them.
    /// </summary>
    readonly List<double> _levels = [];
    RecordingState _currentState = RecordingState.Idle;
    VoiceRecording? _recorded;
    Voice? _preview;
    bool _isBusy;

    public enum RecordingState
    {
        Playing,
        Paused,
        Idle,
        Recorded,
        Recording,
    }

    /// <summary>A message is on its way to the server.</summary>
    public bool IsVoiceMessageUploading { get; private set; }

    static SoundController Sounds => SoundController.instance;

    static VoiceChatManager Voices => VoiceChatManager.instance;

    /// <summary>The preview is being heard.</summary>
    bool IsHeard => _preview is not null && Sounds.GetCurrentVoiceChatAudioSource() == _preview;

    protected override void OnCreated()
    {
        _recordToggle.Click += (_, _) => _OnSelectRecordToggleButton();
        _playButton.Click += (_, _) => _OnclickPlayRecordedAudioButton();
        _deleteButton.Click += (_, _) => _OnClickButtonDeleteVoice();
        _sendButton.Click += (_, _) => _OnClickPostAudioToServer();
    }

    /// <summary>
    /// Ends what would outlast the widget: its own preview, and a recording still running, which is
    /// discarded. _Record also calls it by hand.
    /// </summary>
    protected override void OnDestroyed()
    {
        if (IsHeard) Sounds.StopVoiceChat();
        if (_currentState == RecordingState.Recording) MainSteps.Run(_ => Voices.StopRecording(isWanted: false));
    }

    /// <summary>What was recorded stays until it is sent or thrown away.</summary>
    protected override void _SetOptions(FeedPostVoiceWidgetOptions options) => _UpdateRecordStatus();

    void _Track(string action, AudioClip? clip = null) => VoiceChatManager.Track(action, Options?.feedType ?? FeedTypes.PlayerChat, clip);

    void _OnSelectRecordToggleButton()
    {
        if (_isBusy) return;
        if (_currentState == RecordingState.Recording) Run(() => _StopRecording(isWanted: true));
        else Run(_Record);
    }

    async Task _Record()
    {
        var longest = Items.instance.GetGameConfig("VCMD", 15);
        _isBusy = true;
        bool hasStarted;
        try
        {
            hasStarted = await Voices.StartRecording(longest);
        }
        finally
        {
            _isBusy = false;
        }
        if (!hasStarted)
        {
            UIController.Flier(Term("flier/voice_chat_no_mic_access"));
            _Track("voice_record_start_fail");
            return;
        }
        _levels.Clear();
        // This has to come before the check below: OnDestroyed stops the microphone only in the
        // state Recording. If the widget went away during the await above, its first OnDestroyed
        // still saw Idle and stopped no recording, hence the second call.
        _currentState = RecordingState.Recording;
        if (IsDestroyed)
        {
            OnDestroyed();
            return;
        }
        _UpdateRecordStatus();
        _Track("voice_start");
        await _FollowRecording(longest);
    }

    /// <summary>Shows how loud he speaks, until he stops, has said enough, or looks at something else.</summary>
    async Task _FollowRecording(int longest)
    {
        // The wait stands in the loop header, so the first level is read at once and the state is
        // checked again after each pause. A stop by button ends the loop that way.
        for (var start = GameClock.Main.Real.Now; _currentState == RecordingState.Recording; await Wait(Step))
        {
            var elapsed = (GameClock.Main.Real.Now - start).TotalSeconds;
            _levels.Add(Voices.ReadLevel());
            _ShowLevels(_levels.TakeLast(_playback.Count));
            _recordingTime.Text = Util.FormatSecondsToTime((int)Math.Ceiling(elapsed));
            // Reaching the limit in view keeps the recording; being hidden throws it away, even
            // when the limit is reached in the same round.
            if (elapsed >= longest || !IsEffectivelyVisible) await _StopRecording(isWanted: IsEffectivelyVisible);
        }
    }

    async Task _StopRecording(bool isWanted)
    {
        // The button and the loop can both ask for a stop; whichever comes second finds _isBusy
        // set or the state changed, and leaves.
        if (_isBusy || _currentState != RecordingState.Recording) return;
        _isBusy = true;
        try
        {
            _recorded = await Voices.StopRecording(isWanted);
        }
        finally
        {
            // Runs on an exception too, so that the state leaves Recording and _FollowRecording
            // does not go on.
            _isBusy = false;
            _currentState = _recorded is null ? RecordingState.Idle : RecordingState.Recorded;
        }
        _Track(_recorded is null ? "voice_record_end_fail" : "voice_stop", _recorded?.Clip);
        _UpdateRecordStatus();
    }

    void _OnclickPlayRecordedAudioButton()
    {
        if (_recorded is null || _isBusy) return;
        if (_currentState == RecordingState.Playing)
        {
            // Leaving Playing makes the loop in _Preview return without setting Recorded. Paused
            // keeps no position: the next click starts a new preview.
            _currentState = RecordingState.Paused;
            Sounds.StopVoiceChat();
            _UpdateRecordStatus();
        }
        else Run(() => _Preview(_recorded));
    }

    /// <summary>Plays the recording from its start.</summary>
    async Task _Preview(VoiceRecording recorded)
    {
        await _HearTableOut();
        if (!IsEffectivelyVisible) return;
        _preview = Sounds.PlayVoiceChatFromClip(recorded.Clip, null, playingInRoom: false);
        _currentState = RecordingState.Playing;
        _UpdateRecordStatus();
        _Track("voice_preview", recorded.Clip);
        while (_currentState == RecordingState.Playing && IsHeard)
        {
            // A share of the whole clip: 2 seconds into a clip of 8 give 0.25.
            _playback.Played = _preview.Position / recorded.Clip.Duration;
            _recordingTime.Text = Util.FormatSecondsToTime((int)Math.Ceiling(_preview.Position));
            if (!IsEffectivelyVisible) Sounds.StopVoiceChat();
            await Wait(Step);
        }
        // Something else has changed the state, for instance _Reset to Idle, and Recorded must not
        // overwrite it.
        if (_currentState != RecordingState.Playing) return;
        _currentState = RecordingState.Recorded;
        _UpdateRecordStatus();
    }

    /// <summary>
    /// Holds the preview back while a voice from the table is playing. _isBusy also blocks deleting
    /// and sending for that time; without a room there is nothing to wait for.
    /// </summary>
    async Task _HearTableOut()
    {
        _isBusy = true;
        try
        {
            _playButton.IsEnabled = false;
            while (PokerRoomCtrl.instance?.IsVoicePlaying == true && IsEffectivelyVisible)
            {
                _recordingTime.Text = Term("common/waiting");
                await Wait(Step);
            }
        }
        finally
        {
            _isBusy = false;
            _playButton.IsEnabled = true;
        }
    }

    void _OnClickButtonDeleteVoice()
    {
        if (_isBusy) return;
        _Track("voice_discard", _recorded?.Clip);
        _Reset();
    }

    void _OnClickPostAudioToServer()
    {
        // The recording and the options are captured here, so new options set during the upload do
        // not send the message elsewhere.
        if (_isBusy || _recorded is not { } recorded || Options is not { } options) return;
        var isForTable = options.feedType == FeedTypes.PlayerChat;
        if (isForTable && !User.instance.info.HasRoomId())
        {
            UIController.Flier(Term("flier/not_in_room"));
            return;
        }
        if (IsHeard) Sounds.StopVoiceChat();
        _currentState = RecordingState.Recorded;
        _isBusy = IsVoiceMessageUploading = true;
        _UpdateRecordStatus();
        // Has to follow _UpdateRecordStatus, which puts the usual description into this text.
        _infoText.Text = Term("room/voice_chat_uploading");
        _Track("voice_send", recorded.Clip);
        Run(async () =>
        {
            var isSaid = false;
            try
            {
                // The share is scaled to 90, so a half shows as 45.0 and a share of 1 as 90.0.
                void ShowProgress(double share) => _infoText.Text = Term("room/voice_chat_rec_sending", ("prg", $"{share * 90:F1}"));
                // Without an open table the id is null; then nothing is posted and the recording
                // stays.
                var feedId = isForTable ? OpenTable.instance?.RoomId : options.feedId;
                isSaid = feedId is not null && await Voices.Post(this, options.feedType, feedId, recorded, ShowProgress);
            }
            finally
            {
                // Cleared first, because the redraw below hides the send container as long as an
                // upload is marked. An exception passes through here as well and leaves the
                // recording in place.
                _isBusy = IsVoiceMessageUploading = false;
                if (isSaid) _Reset();
                else _UpdateRecordStatus(); // it can be sent again
            }
            if (isSaid) options.callbackOnMessageSent();
        });
    }

    void _Reset()
    {
        // IsHeard needs _preview, so the sound is stopped before that field is cleared.
        if (IsHeard) Sounds.StopVoiceChat();
        _recorded = null;
        _preview = null;
        _currentState = RecordingState.Idle;
        _UpdateRecordStatus();
    }

    void _UpdateRecordStatus()
    {
        // A kept recording counts in the states Recorded, Playing and Paused alike. It swaps the
        // record button for the play button and, unless it is being uploaded, shows the send
        // container.
        var hasRecording = _recorded is not null && _currentState != RecordingState.Recording;
        _recordToggle.IsVisible = !hasRecording;
        _recordToggle.Classes.Set("danger", _currentState == RecordingState.Recording);
        _recordIcon.Data = Icon.Draw(_currentState == RecordingState.Recording ? MaterialIconKind.Stop : MaterialIconKind.Microphone);
        _recordingContainer.IsVisible = hasRecording || _currentState == RecordingState.Recording;
        _playButton.IsVisible = hasRecording;
        _playIcon.Data = Icon.Draw(_currentState == RecordingState.Playing ? MaterialIconKind.Pause : MaterialIconKind.Play);
        _infoText.IsVisible = _currentState == RecordingState.Idle || IsVoiceMessageUploading;
        _infoText.Text = Term("room/voice_chat_descp");
        _sendContainer.IsVisible = hasRecording && !IsVoiceMessageUploading;
        _playback.Played = 1;
        if (_recorded is null || !hasRecording) return;
        _ShowLevels(_levels);
        _recordingTime.Text = Util.FormatSecondsToTime((int)Math.Ceiling(_recorded.Clip.Duration));
    }

    /// <summary>Quiet voices are to be seen, too.</summary>
    void _ShowLevels(IEnumerable<double> levels) => _playback.Levels = [.. levels.Select(Math.Sqrt)];
}
