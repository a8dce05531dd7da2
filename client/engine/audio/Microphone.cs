using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Quillmoor.Engine;

/// <summary>One recording from the microphone, made small for voice messages: 16 kHz, mono, 16 bits.</summary>
public sealed unsafe class Microphone
{
    const int SampleRate = 16000;

    // PulseAudio may hand over pieces of two seconds, and each of its filters adds as much.
    static readonly TimeSpan _longestDelay = TimeSpan.FromSeconds(5);

    readonly SDL_AudioStream* _stream;
    readonly long _start = Stopwatch.GetTimestamp();
    Task<byte[]>? _recording;

    Microphone(SDL_AudioStream* stream) => _stream = stream;

    /// <summary>Starts to record. Every recording has to be stopped, also one that nobody wants any more.</summary>
    /// <returns>Null when there is no microphone.</returns>
    public static Microphone? TryStart(AudioDevice device)
    {
        // The silent driver would record silence and call it a success.
        if (!device.IsAudible) return null;

        // An entry of its own keeps the sound system open if the device is closed before the recording.
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;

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

    /// <summary>Ends the recording.</summary>
    /// <returns>A whole WAV file.</returns>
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

    byte[] _Finish(TimeSpan duration)
    {
        var size = (int)(duration.TotalSeconds * SampleRate) * sizeof(short);
        _WaitFor(size);

        var samples = new byte[Math.Min(size, SDL_GetAudioStreamAvailable(_stream))];
        int read;
        fixed (byte* start = samples)
        {
            read = SDL_GetAudioStreamData(_stream, (nint)start, samples.Length);
        }

        _Close(_stream);
        return WavFile.FromSamples(samples.AsSpan(0, Math.Max(0, read)), channels: 1, SampleRate);
    }

    /// <summary>Waits for the last words, which may arrive long after they were spoken.</summary>
    void _WaitFor(int size)
    {
        var start = Stopwatch.GetTimestamp();
        while (SDL_GetAudioStreamAvailable(_stream) < size && Stopwatch.GetElapsedTime(start) < _longestDelay)
        {
            Thread.Sleep(5);
        }
    }
}
