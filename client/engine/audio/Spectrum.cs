using System.Numerics;

namespace Quillmoor.Engine.Audio;

/// <summary>Splits sound into its frequencies.</summary>
public static class Spectrum
{
    public const int BandCount = 256;

    /// <summary>The distance between two bands in hertz.</summary>
    public const double BandWidth = (double)Mixer.SampleRate / WindowSize;

    internal const int WindowSize = BandCount * 2;

    // Fading both ends of the samples keeps a tone from smearing over all bands.
    static readonly double[] _fade = _Tabulate(i => 0.5 - 0.5 * Math.Cos(Math.Tau * i / (WindowSize - 1)));

    static readonly Complex[] _turn = _Tabulate(i => Complex.FromPolarCoordinates(1, -Math.Tau * i / WindowSize));

    /// <summary>The strength of each band; a tone at full volume gives about 1.</summary>
    internal static float[] Of(ReadOnlySpan<float> samples)
    {
        var values = new Complex[WindowSize];
        for (var i = 0; i < WindowSize; i++)
        {
            values[_ReverseBits(i)] = samples[i] * _fade[i];
        }

        _Transform(values);

        var bands = new float[BandCount];
        for (var i = 0; i < BandCount; i++)
        {
            bands[i] = (float)(values[i].Magnitude * 4 / WindowSize);
        }

        return bands;
    }

    /// <summary>A fast Fourier transform in place, of values that were stored in bit-reversed order.</summary>
    static void _Transform(Complex[] values)
    {
        for (var size = 2; size <= values.Length; size *= 2)
        {
            for (var start = 0; start < values.Length; start += size)
            {
                _JoinHalves(values.AsSpan(start, size));
            }
        }
    }

    static void _JoinHalves(Span<Complex> part)
    {
        var half = part.Length / 2;
        for (var i = 0; i < half; i++)
        {
            var even = part[i];
            var odd = part[i + half] * _turn[i * WindowSize / part.Length];
            part[i] = even + odd;
            part[i + half] = even - odd;
        }
    }

    static int _ReverseBits(int index)
    {
        var reversed = 0;
        for (var bit = 1; bit < WindowSize; bit *= 2)
        {
            reversed = reversed * 2 + index % 2;
            index /= 2;
        }

        return reversed;
    }

    static T[] _Tabulate<T>(Func<int, T> function) => [.. Enumerable.Range(0, WindowSize).Select(function)];
}
