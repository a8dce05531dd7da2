/*
 * Keeps the lobby's music going through a few fields. _musicName is set as soon as a piece is
 * chosen, _musicVoice only when its file has been read, and _nextMusic holds a piece that waits
 * for a fade. Each piece that has sounded ends in _EndMusic, which clears them and starts the
 * waiting one.
 */
namespace Quillmoor.Shell;

// One piece of music at a time: the next one starts when the last has faded out. At a table there is none.
partial class SoundController
{
    const string LobbyMusic = "background_music";
    const double ChangeSeconds = 2;

    string? _musicName, _nextMusic;
    Voice? _musicVoice;
    bool _isMusicFading;

    public void PlayBackgroundMusic(string clipName)
    {
        if (!User.instance.settings.enableBackgroundMusic || UIController.IsTableOpen) return;
        if (_isMusicFading)
        {
            _nextMusic = clipName;
        }
        else if (_musicName == null)
        {
            if (R.data.sounds.GetClip(clipName) is not { } clip) return;
            _musicName = clipName;
            MainSteps.Run(life => _PlayMusic(clip, clipName, life));
        }
        else if (_musicName != clipName)
        {
            // Set before the stop, which ends the music at once if the clip is still being read;
            // _EndMusic then already needs the next name.
            _nextMusic = clipName;
            StopBackgroundSounds(ChangeSeconds);
        }
    }

    public void StopBackgroundSounds(double fadeTime)
    {
        if (_isMusicFading || _musicName == null) return;
        if (_musicVoice == null || fadeTime <= 0)
        {
            _musicVoice?.Stop();
            _EndMusic();
            return;
        }

        _isMusicFading = true;
        _musicVoice.Stop(fadeTime);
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
        // While the file was read, the music may have been stopped or changed, or another step may
        // have started this clip.
        if (_musicName != clipName || _musicVoice != null) return;
        if (clip == null)
        {
            _musicName = null;
            return;
        }

        var voice = _musicVoice = _Start(_music, clip);
        await GameClock.Main.Real.Wait(clip.Duration, life);
        // During a fade, the step in StopBackgroundSounds does the ending; doing it here too would
        // end the next piece.
        if (_musicVoice == voice && !_isMusicFading) _EndMusic();
    }

    void _EndMusic()
    {
        // Copied before the fields are cleared, because PlayBackgroundMusic starts a piece only
        // when _musicName is null.
        var next = _nextMusic;
        _isMusicFading = false;
        _musicVoice = null;
        _musicName = _nextMusic = null;
        if (next != null) PlayBackgroundMusic(next);
    }
}
