using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quillmoor.Engine.Audio;

/// <summary>A recording that goes on. Every one has to be stopped, also one that nobody wants any more.</summary>
public interface IRecording
{
    /// <summary>How loud the last moment was, from 0 to 1.</summary>
    double ReadLevel();

    /// <summary>Ends the recording.</summary>
    /// <returns>A whole WAV file: 16 kHz, mono, 16 bits.</returns>
    Task<byte[]> StopAsync();
}

/// <summary>One recording from the microphone, made small for voice messages.</summary>
public sealed unsafe class Microphone : IRecording
{
    public const int SampleRate = 16000;

    const int SamplesOfLevel = SampleRate / 20;

    // PulseAudio may hand over pieces of two seconds, and each of its filters adds as much.
    static readonly TimeSpan _longestDelay = TimeSpan.FromSeconds(5);

    readonly SDL_AudioStream* _stream;
    readonly long _start = Stopwatch.GetTimestamp();
    readonly Lock _reading = new();
    readonly List<short> _samples = [];
    Task<byte[]>? _recording;

    Microphone(SDL_AudioStream* stream) => _stream = stream;

    /// <summary>Starts to record.</summary>
    /// <returns>Null when there is no microphone.</returns>
    public static Microphone? TryStart(AudioDevice device)
    {
        lock (AudioDevice.StartAndEnd)
        {
            // The silent driver would record silence and call it a success.
            if (!device.IsAudible) return null;

            // An entry of its own keeps the sound system open if the device is closed before the recording.
            if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        }

        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_S16LE,
            channels = 1,
            freq = SampleRate,
        };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &format, null, 0);
        if (stream != null && SDL_ResumeAudioStreamDevice(stream)) return new Microphone(stream);

        _Close(stream);
        return null;
    }

    public double ReadLevel()
    {
        lock (_reading)
        {
            if (_recording is null) _Read();
            var latest = CollectionsMarshal.AsSpan(_samples)[^Math.Min(_samples.Count, SamplesOfLevel)..];
            var loudest = 0;
            foreach (var sample in latest) loudest = Math.Max(loudest, Math.Abs((int)sample));
            return loudest / (double)-short.MinValue;
        }
    }

    public Task<byte[]> StopAsync()
    {
        var duration = Stopwatch.GetElapsedTime(_start);
        return _recording ??= Task.Run(() => _Finish(duration));
    }

    static void _Close(SDL_AudioStream* stream)
    {
        lock (AudioDevice.StartAndEnd)
        {
            SDL_DestroyAudioStream(stream);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }
    }

    /// <summary>Takes what has arrived.</summary>
    void _Read()
    {
        while (SDL_GetAudioStreamAvailable(_stream) is >= sizeof(short) and var size)
        {
            var part = new short[size / sizeof(short)];
            int read;
            fixed (short* start = part)
            {
                read = SDL_GetAudioStreamData(_stream, (nint)start, part.Length * sizeof(short));
            }

            if (read <= 0) return;
            _samples.AddRange(part.AsSpan(0, read / sizeof(short)));
        }
    }

    byte[] _Finish(TimeSpan duration)
    {
        var count = (int)(duration.TotalSeconds * SampleRate);
        var start = Stopwatch.GetTimestamp();
        lock (_reading)
        {
            // the last words may arrive long after they were spoken
            for (_Read(); _samples.Count < count && Stopwatch.GetElapsedTime(start) < _longestDelay; _Read()) Thread.Sleep(5);
            _Close(_stream);
            var samples = CollectionsMarshal.AsSpan(_samples)[..Math.Min(count, _samples.Count)];
            return WavFile.FromSamples(MemoryMarshal.AsBytes(samples), channels: 1, SampleRate);
        }
    }
}
