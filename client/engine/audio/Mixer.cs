using System.Collections.Concurrent;

namespace Quillmoor.Engine.Audio;

/// <summary>
/// Adds up all sounds. It needs no device: time passes for the sounds when somebody calls <see cref="Render"/>,
/// in the game an <see cref="AudioDevice"/>.
/// </summary>
public sealed class Mixer
{
    /// <summary>Frames per second; a frame is one sample for the left ear and one for the right.</summary>
    public const int SampleRate = 48000;

    // The device renders on a thread of its own, while the game plays, moves and stops sounds.
    readonly Lock _mixing = new();
    readonly List<Bus> _buses = [];
    readonly ConcurrentQueue<Action> _endCallbacks = new();

    public Bus AddBus()
    {
        var bus = new Bus(_mixing);
        lock (_mixing) _buses.Add(bus);
        return bus;
    }

    /// <summary>Fills a block with the next stereo frames, left and right by turns.</summary>
    public void Render(Span<float> output)
    {
        output.Clear();
        lock (_mixing)
        {
            foreach (var bus in _buses) bus.AddTo(output, _KeepEndCallback);
        }

        foreach (ref var sample in output) sample = Math.Clamp(sample, -1, 1);
    }

    /// <summary>Tells the game, on the calling thread, which sounds are over. Call it once a frame.</summary>
    public void RunEndCallbacks()
    {
        while (_endCallbacks.TryDequeue(out var callback)) callback();
    }

    void _KeepEndCallback(Voice voice, VoiceEnd end)
    {
        if (voice.Ended is { } ended) _endCallbacks.Enqueue(() => ended(end));
    }
}
