/*
 * Plays voice messages through one field, _voice, and keeps the place of each in
 * _voiceClipProgress under its id. Starting or resuming one calls _WatchVoice, which silences the
 * music, looks until no message plays and then asks for the lobby music again. Pausing or stopping
 * a playing message stores its position first, so the same id goes on from there.
 */
namespace Quillmoor.Sound;

// Voice messages: one at a time, and each goes on where it was left. The music pauses for them.
partial class SoundController
{
    const double VoiceCheckSeconds = 0.05;

    readonly Dictionary<string, double> _voiceClipProgress = [];

    Voice? _voice;
    bool _isWatchingVoice;

    public enum PlaybackMode { Pause = 0, Resume = 1 }

    public bool IsVoiceChatPlayingInRoom { get; private set; }

    /// <summary>The message that was started last, until it has been heard.</summary>
    public string? CurrentlyPlayingVoiceID { get; private set; }

    /// <summary>Begins to listen to the player.</summary>
    /// <returns>None without a microphone.</returns>
    internal async Task<IRecording?> OpenMicrophone()
    {
        _UseDevice();
        // The device is set only once opening has ended; if that fails, it stays null and so does
        // the result.
        if (_opening is { } opening) await opening;
        return _device is { } device ? await Task.Run(() => Microphone.TryStart(device)) : null;
    }

    public Voice PlayVoiceChatFromClip(AudioClip clip, string? voiceId, bool playingInRoom)
    {
        // Must come before the new id is set, as it files the old position under the old id. It
        // passes over a paused message, whose position is already kept; the next line ends that
        // one.
        StopVoiceChat();
        _voice?.Stop();
        Voice? voice = null;
        voice = _voice = _Start(_voiceChat, clip, _ =>
        {
            // The callback of an earlier voice must not clear the one that has replaced it.
            if (_voice == voice) _voice = null;
        });
        // An id without a kept position gives 0, the beginning; one paused at 3.2 goes on at 3.2.
        if (voiceId != null) voice.Position = _voiceClipProgress.GetValueOrDefault(voiceId);
        CurrentlyPlayingVoiceID = voiceId;
        IsVoiceChatPlayingInRoom = playingInRoom;
        _WatchVoice();
        return voice;
    }

    public void StopVoiceChat()
    {
        if (!IsVoiceChatPlaying()) return;
        _KeepProgress();
        _voice!.Stop();
        _voice = null;
    }

    public void PauseOrResumeAudio(PlaybackMode mode)
    {
        if (_voice == null) return;
        switch (mode)
        {
            case PlaybackMode.Resume:
                _voice.Resume();
                _WatchVoice();
                break;
            case PlaybackMode.Pause:
                _KeepProgress();
                _voice.Pause();
                break;
            default:
                Util.LogError("Invalid mode for PauseOrResumeAudio");
                break;
        }
    }

    /// <summary>The message starts from its beginning next time.</summary>
    public void ClearVoiceProgress(string voiceId)
    {
        _voiceClipProgress.Remove(voiceId);
        if (CurrentlyPlayingVoiceID != voiceId) return;
        CurrentlyPlayingVoiceID = null;
        IsVoiceChatPlayingInRoom = false;
    }

    public bool IsVoiceChatPaused(string voiceId) => _voiceClipProgress.ContainsKey(voiceId);

    public bool IsVoiceChatPlaying() => _voice is { IsPaused: false };

    public Voice? GetCurrentVoiceChatAudioSource() => _voice;

    /// <summary>A WAV file of 16 bits.</summary>
    public static byte[] ConvertAudioClipToWav(AudioClip clip) => clip.ToWav();

    void _KeepProgress()
    {
        // Callers make sure that _voice is set. A message without an id keeps no place.
        if (!string.IsNullOrEmpty(CurrentlyPlayingVoiceID)) _voiceClipProgress[CurrentlyPlayingVoiceID] = _voice!.Position;
    }

    void _WatchVoice()
    {
        // Needs _voice to be playing already, so that PlayBackgroundMusic refuses a piece waiting
        // in _nextMusic.
        StopBackgroundSounds(0);
        // A loop that still runs also sees a message started during its wait.
        if (_isWatchingVoice) return;
        _isWatchingVoice = true;
        MainSteps.Run(async life =>
        {
            while (IsVoiceChatPlaying())
            {
                await GameClock.Main.Real.Wait(VoiceCheckSeconds, life);
                // Lets the end callback clear _voice, which ends the loop.
                Mixer.RunEndCallbacks();
            }
            _isWatchingVoice = false;
            ResumeBackgroundSounds();
        });
    }
}
