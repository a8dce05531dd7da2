namespace Quillmoor.Sound;

// One piece of music at a time: the next one starts when the last has faded out. At a table there is none.
partial class SoundController
{
    const string LobbyMusic = "background_music";
    const double ChangeSeconds = 2;

    string? _musicName, _nextMusic;
    CancellationTokenSource _musicTime = new();

    /// <summary>What is heard now; none while it is still being read.</summary>
    internal Voice? Music { get; private set; }

    bool IsMusicFading => Music is { IsStopping: true };

    public void PlayBackgroundMusic(string clipName)
    {
        if (!User.instance.settings.enableBackgroundMusic || UIController.IsTableOpen || IsVoiceChatPlaying() || IsRecording) return;
        if (IsMusicFading)
        {
            _nextMusic = clipName;
        }
        else if (_musicName == null)
        {
            if (R.data.sounds.GetClip(clipName) is not { } clip) return;
            _musicName = clipName;
            MainSteps.Run(life => _PlayMusic(clip, clipName, life));
        }
        else
        {
            _nextMusic = clipName;
            StopBackgroundSounds(ChangeSeconds);
        }
    }

    public void StopBackgroundSounds(double fadeTime)
    {
        if (IsMusicFading || _musicName == null) return;
        if (Music == null || fadeTime <= 0)
        {
            Music?.Stop();
            _EndMusic();
            return;
        }

        Music.Stop(fadeTime);
        MainSteps.Run(async life =>
        {
            await GameClock.Main.Real.Wait(fadeTime, life);
            _EndMusic();
        });
    }

    public void ResumeBackgroundSounds() => PlayBackgroundMusic(LobbyMusic);

    async Task _PlayMusic(Task<AudioClip?> reading, string clipName, CancellationToken life)
    {
        var clip = await reading.WaitAsync(life);
        if (_musicName != clipName || Music != null) return;
        if (clip == null)
        {
            _musicName = null;
            return;
        }

        Music = _Start(_music, clip);

        // a wait to the end of the piece would keep its samples, some 20 MB, long after it was stopped
        _musicTime = new CancellationTokenSource();
        await GameClock.Main.Real.Wait(clip.Duration, _musicTime.Token);
        if (!IsMusicFading) _EndMusic();
    }

    void _EndMusic()
    {
        var next = _nextMusic;
        _musicTime.Cancel();
        Music = null;
        _musicName = _nextMusic = null;
        if (next != null) PlayBackgroundMusic(next);
    }
}
