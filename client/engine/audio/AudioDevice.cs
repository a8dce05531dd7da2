using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quillmoor.Engine.Audio;

/// <summary>
/// Lets a mixer be heard through the system's output. Without one, the mixer runs on in silence, so that
/// sounds still end when they should.
/// </summary>
public sealed unsafe class AudioDevice : IDisposable
{
    const int BytesPerFrame = 2 * sizeof(float);
    const string SilentDriver = "dummy";
    const string SoundServers = "pipewire,pulseaudio";
    const int ChecksPerSearch = 10;

    /// <summary>
    /// Held while the sound system starts or ends: its end frees every stream there is, also one that another thread
    /// is converting a clip with.
    /// </summary>
    internal static readonly Lock StartAndEnd = new();

    static readonly TimeSpan _changeCheck = TimeSpan.FromSeconds(0.5);

    readonly Mixer _mixer;
    readonly GCHandle _self;
    readonly Timer _changes;
    SDL_AudioStream* _stream;
    int _checksWithoutOutput;
    bool _isDisposed;
    float[] _block = [];

    /// <exception cref="InvalidOperationException">Not even the silent output can be opened.</exception>
    public AudioDevice(Mixer mixer)
    {
        _mixer = mixer;
        _self = GCHandle.Alloc(this);
        lock (StartAndEnd)
        {
            if (!_TryOpenAny())
            {
                _self.Free();
                throw new InvalidOperationException(SDL_GetError());
            }
        }

        _changes = new Timer(_ => _FollowChanges(), null, _changeCheck, _changeCheck);
    }

    /// <summary>False when the machine has no output.</summary>
    public bool IsAudible { get; private set; }

    internal static SDL_AudioSpec Format => new()
    {
        format = SDL_AudioFormat.SDL_AUDIO_F32LE,
        channels = 2,
        freq = Mixer.SampleRate,
    };

    public void Dispose()
    {
        if (_isDisposed) return;

        _changes.Dispose();

        // No block is asked for after this call, so that the handle can go.
        lock (StartAndEnd)
        {
            _isDisposed = true;
            _Close();
        }

        _self.Free();
    }

    /// <summary>
    /// Lets go of outputs that were pulled out: until then the next one stays silent. Without any, or when the sound
    /// system itself has ended, looks for a new one now and then.
    /// </summary>
    void _FollowChanges()
    {
        if (!StartAndEnd.TryEnter()) return;
        try
        {
            if (_isDisposed) return;
            SDL_PumpEvents();
            _checksWithoutOutput = _HasOutput() ? 0 : _checksWithoutOutput + 1;
            if (_checksWithoutOutput < ChecksPerSearch) return;
            _checksWithoutOutput = 0;
            _Close();

            // ALSA, which Linux has left then, complains in eight lines each time.
            if (OperatingSystem.IsLinux()) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SoundServers);
            _TryOpenAny();
            SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        }
        finally
        {
            StartAndEnd.Exit();
        }
    }

    /// <summary>The stream keeps an output that has gone, and only the system's list tells.</summary>
    bool _HasOutput()
    {
        if (!IsAudible) return false;
        var name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(_stream));
        using var outputs = SDL_GetAudioPlaybackDevices();
        for (var i = 0; i < outputs?.Count; i++)
        {
            if (SDL_GetAudioDeviceName(outputs[i]) == name) return true;
        }

        return false;
    }

    bool _TryOpenAny()
    {
        var isOpen = _TryOpen() || _TryOpenSilently();
        IsAudible = isOpen && SDL_GetCurrentAudioDriver() != SilentDriver;
        return isOpen;
    }

    void _Close()
    {
        if (_stream == null) return;
        SDL_DestroyAudioStream(_stream);
        _stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    bool _TryOpen()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;

        // On Linux the line above succeeds without a sound card: only opening the output tells.
        var format = Format;
        var self = GCHandle.ToIntPtr(_self);
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &_OnBlockWanted, self);

        // The output opens paused.
        if (_stream != null && SDL_ResumeAudioStreamDevice(_stream)) return true;

        SDL_DestroyAudioStream(_stream);
        _stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return false;
    }

    /// <summary>Takes the driver that plays nothing, but asks for samples at the pace of a real one.</summary>
    bool _TryOpenSilently()
    {
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, SilentDriver, SDL_HintPriority.SDL_HINT_OVERRIDE);
        var isOpen = _TryOpen();

        // The next device looks for a real output again.
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        return isOpen;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void _OnBlockWanted(nint self, SDL_AudioStream* stream, int wantedBytes, int totalBytes)
    {
        try
        {
            var device = (AudioDevice)GCHandle.FromIntPtr(self).Target!;
            device._Send(stream, wantedBytes);
        }
        catch
        {
            // An exception that left this method would end the process. A gap in the sound is better.
        }
    }

    void _Send(SDL_AudioStream* stream, int wantedBytes)
    {
        var frames = (wantedBytes + BytesPerFrame - 1) / BytesPerFrame;
        if (frames <= 0) return;

        var length = frames * 2;
        if (_block.Length < length) _block = new float[length];
        _mixer.Render(_block.AsSpan(0, length));
        fixed (float* start = _block)
        {
            SDL_PutAudioStreamData(stream, (nint)start, frames * BytesPerFrame);
        }
    }
}
