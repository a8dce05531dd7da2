namespace Quillmoor.Engine.Audio;

/// <summary>Sounds that share a volume, such as the music or the sounds of buttons.</summary>
public sealed class Bus
{
    readonly Lock _mixing;
    readonly Ramp _volume = new(1);
    readonly List<Voice> _voices = [];
    readonly float[] _latest = new float[Spectrum.WindowSize];
    int _latestStart;
    float[] _block = [];

    internal Bus(Lock mixing) => _mixing = mixing;

    /// <param name="clip">What to play. The same clip may sound several times at once.</param>
    /// <param name="ended">Called by <see cref="Mixer.RunEndCallbacks"/> once the sound is over.</param>
    public Voice Play(AudioClip clip, Action<VoiceEnd>? ended = null)
    {
        var voice = new Voice(clip, ended, _mixing);
        lock (_mixing) _voices.Add(voice);
        return voice;
    }

    /// <summary>Ends everything that the bus plays.</summary>
    public void StopAll()
    {
        lock (_mixing)
        {
            foreach (var voice in _voices) voice.Stop();
        }
    }

    /// <param name="volume">From 0 (silent) to 1 (as recorded).</param>
    /// <param name="seconds">How long the change takes.</param>
    public void SetVolume(float volume, double seconds = Ramp.Shortest)
    {
        lock (_mixing) _volume.WalkTo(volume, seconds);
    }

    /// <summary>The strength of 256 frequency bands in what the bus plays now. See <see cref="Spectrum.Of"/>.</summary>
    public float[] GetSpectrum()
    {
        var samples = new float[Spectrum.WindowSize];
        lock (_mixing)
        {
            _latest.AsSpan(_latestStart).CopyTo(samples);
            _latest.AsSpan(0, _latestStart).CopyTo(samples.AsSpan(_latest.Length - _latestStart));
        }

        return Spectrum.Of(samples);
    }

    /// <summary>Adds the next part of all sounds to a block of stereo frames.</summary>
    /// <param name="output">The block.</param>
    /// <param name="onEnded">Told of each sound that ended in this block.</param>
    internal void AddTo(Span<float> output, Action<Voice, VoiceEnd> onEnded)
    {
        if (_voices.Count == 0 && _volume.IsAtTarget)
        {
            Array.Clear(_latest);
            return;
        }

        if (_block.Length < output.Length) _block = new float[output.Length];
        var block = _block.AsSpan(0, output.Length);
        block.Clear();
        _AddVoices(block, onEnded);

        for (var i = 0; i < block.Length; i += 2)
        {
            var volume = _volume.Next();
            var left = block[i] * volume;
            var right = block[i + 1] * volume;
            output[i] += left;
            output[i + 1] += right;
            _Remember((left + right) / 2);
        }
    }

    void _AddVoices(Span<float> block, Action<Voice, VoiceEnd> onEnded)
    {
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            var voice = _voices[i];
            if (voice.AddTo(block) is not { } end) continue;
            _voices.RemoveAt(i);
            onEnded(voice, end);
        }
    }

    void _Remember(float sample)
    {
        _latest[_latestStart] = sample;
        _latestStart = (_latestStart + 1) % _latest.Length;
    }
}
