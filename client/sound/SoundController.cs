namespace Quillmoor.Sound;

/// <summary>
/// Plays every sound of the game, as far as the player's settings allow. While a voice message is played or recorded,
/// all else is silent.
/// </summary>
public sealed partial class SoundController
{
    public const string VoiceChat = "voiceChat";
    public const string Emojis = "emojis";

    const double ShortestRepeat = 0.1;

    static AudioDevice? _device;
    static Task? _opening;
    static bool _isDeviceWanted;

    readonly Bus _uiSounds, _emojiSounds, _music, _voiceChat;
    readonly Dictionary<string, TimeSpan> _lastPlayTime = [];

    internal SoundController(Mixer mixer)
    {
        Mixer = mixer;
        _uiSounds = _AddBus(0.8f);
        _emojiSounds = _AddBus(0.2f);
        _music = _AddBus(0.5f);
        _voiceChat = _AddBus(1);
    }

    public static SoundController instance { get; internal set; } = new(new Mixer());

    /// <summary>True while the player records a voice message.</summary>
    public bool IsRecording { get; set; }

    internal Mixer Mixer { get; }

    static TimeSpan _Now => GameClock.Main.Real.Now;

    /// <summary>Lets sounds be heard from now on. The output opens with the first of them, so that it costs no start-up time.</summary>
    public static void UseDevice() => _isDeviceWanted = true;

    /// <summary>Closes the output when the game ends.</summary>
    public static void CloseDevice()
    {
        _isDeviceWanted = false;
        _device?.Dispose();
        _device = null;
    }

    /// <summary>
    /// Plays a file of assets/sounds. The type is "emojis", "voiceChat" or null for sounds of the interface: each has a
    /// setting of its own. The default is played when there is no such file.
    /// </summary>
    public void Play(string clipName, string? audioType = null, string? defaultClipName = null)
    {
        if (R.data.sounds.GetClip(clipName) is { } clip)
        {
            MainSteps.Run(async life =>
            {
                var loaded = await clip.WaitAsync(life);
                Play(loaded, audioType);
            });
            return;
        }

        Util.LogError($"Sound File Not Found: {clipName}");
        if (defaultClipName != null) Play(defaultClipName);
    }

    public void Play(AudioClip? clip, string? audioType = null)
    {
        if (clip == null || !_IsOn(audioType) || IsRecording || (IsVoiceChatPlaying() && audioType != VoiceChat)) return;
        if (clip.Name.Length > 0)
        {
            if (_WasPlayedWithin(clip.Name, ShortestRepeat)) return;
            _lastPlayTime[clip.Name] = _Now;
        }

        if (audioType == VoiceChat) PlayVoiceChatFromClip(clip, null, playingInRoom: false);
        else _Start(audioType == Emojis ? _emojiSounds : _uiSounds, clip);
    }

    public void PlayRandom(params string[] clipNames) => Play(clipNames[Random.Shared.Next(clipNames.Length)]);

    public void PlayRandom(params AudioClip[] clips) => Play(clips[Random.Shared.Next(clips.Length)]);

    /// <summary>Plays unless the clip was played less than so many seconds ago.</summary>
    public void PlayWithTimeCheck(string clipName, double minTimeDelay)
    {
        if (!_WasPlayedWithin(clipName, minTimeDelay)) Play(clipName);
    }

    /// <summary>Fetches and plays the sound of a catalogue item, such as an emoji or a gift.</summary>
    public void PlayFromConfig(Items.ItemConf item, string? audioType = null)
    {
        if (_IsOn(audioType)) Assets.GetAudio(Util.GetAudioUrl(item), response => Play(response.audio, audioType));
    }

    /// <summary>The strength of 256 bands in the sounds of the interface, for lights that follow them; null while they are off.</summary>
    public float[]? GetSpectrum() => _IsOn(null) ? _uiSounds.GetSpectrum() : null;

    public void StopUISounds()
    {
        _uiSounds.StopAll();
        _lastPlayTime.Clear();
    }

    /// <summary>Ends and forgets everything, for a new start of the game.</summary>
    public void Reset()
    {
        StopUISounds();
        foreach (var bus in new[] { _emojiSounds, _music, _voiceChat }) bus.StopAll();
        _voiceClipProgress.Clear();
        _musicTime.Cancel();
        Music = _voice = null;
        _musicName = _nextMusic = CurrentlyPlayingVoiceID = null;
        _isWatchingVoice = IsVoiceChatPlayingInRoom = IsRecording = false;
    }

    static bool _IsOn(string? audioType)
    {
        var settings = User.instance.settings;
        return audioType switch
        {
            VoiceChat => settings.enableVoiceChatSounds,
            Emojis => settings.enableEmojiSounds,
            _ => settings.enableUISounds,
        };
    }

    Bus _AddBus(float volume)
    {
        var bus = Mixer.AddBus();
        bus.SetVolume(volume, 0);
        return bus;
    }

    bool _WasPlayedWithin(string clipName, double seconds) =>
        _lastPlayTime.TryGetValue(clipName, out var last) && (_Now - last).TotalSeconds < seconds;

    Voice _Start(Bus bus, AudioClip clip, Action<VoiceEnd>? ended = null)
    {
        _UseDevice();
        return bus.Play(clip, ended);
    }

    void _UseDevice()
    {
        if (!_isDeviceWanted) return;
        _isDeviceWanted = false;
        _opening = _OpenDevice(Mixer);
    }

    static async Task _OpenDevice(Mixer mixer)
    {
        try
        {
            _device = await Task.Run(() => new AudioDevice(mixer));
        }
        catch (Exception e) when (e is InvalidOperationException or DllNotFoundException)
        {
            Util.LogError($"No sound: {e.Message}");
        }
    }
}
