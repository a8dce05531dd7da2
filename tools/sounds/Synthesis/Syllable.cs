namespace Quillmoor.Sounds;

/// <summary>What throat and mouth let through best, in hertz, for a grown man.</summary>
sealed record Vowel(string Name, double First, double Second, double Third)
{
    public static readonly Vowel[] All =
    [
        new("a", 730, 1150, 2450), new("e", 500, 1850, 2500), new("i", 300, 2200, 2950), new("o", 480, 850, 2400), new("u", 320, 750, 2250),
    ];
}

/// <summary>Who speaks.</summary>
/// <param name="Name">The dealer's name.</param>
/// <param name="Pitch">How high he speaks, in hertz.</param>
/// <param name="Size">The smaller somebody is, the higher sound throat and mouth: 1 is a grown man.</param>
/// <param name="Brightness">How much is heard of the upper part of his voice; 1 is usual.</param>
/// <param name="Breath">How much air is heard.</param>
/// <param name="Melody">The half tones by which his syllables rise and fall, one after the other.</param>
sealed record Speaker(string Name, double Pitch, double Size, string Melody, double Brightness = 1, double Breath = 0.05);

/// <summary>A murmured syllable: the lips open, a vowel sounds, and they close again.</summary>
sealed record Syllable : Layer
{
    const double Length = 0.19, Opening = 0.05, Closing = 0.07, Highest = 5000;
    const int Step = 48;

    public required Speaker Speaker { get; init; }
    public required Vowel Vowel { get; init; }

    protected override double[] Samples()
    {
        var sound = Silence(Length);
        var count = (int)(Highest / Speaker.Pitch);
        var (strengths, changes, random, air, angle) = (_Strengths(count, 0), new double[count], new Random(3), 0.0, 0.0);
        for (var i = 0; i < sound.Length; i++)
        {
            var time = (double)i / Recipe.SampleRate;
            if (i % Step == 0)
            {
                var next = _Strengths(count, _Openness(time + (double)Step / Recipe.SampleRate));
                for (var k = 0; k < count; k++) changes[k] = (next[k] - strengths[k]) / Step;
            }
            angle += Math.Tau * Speaker.Pitch * (1 + 0.04 * Math.Sin(Math.PI * time / Length)) / Recipe.SampleRate;
            for (var k = 0; k < count; k++)
            {
                strengths[k] += changes[k];
                sound[i] += strengths[k] * Math.Sin(angle * (k + 1));
            }
            air += (random.NextDouble() * 2 - 1 - air) * 0.25;
            sound[i] += air * Speaker.Breath * _Openness(time);
            sound[i] *= Math.Min(1, time / 0.02) * Math.Min(1, (Length - time) / Closing);
        }
        return sound;
    }

    /// <summary>0 with closed lips, 1 when the vowel is there.</summary>
    static double _Openness(double time)
    {
        var way = Math.Clamp(Math.Min(time / Opening, (Length - time) / Closing), 0, 1);
        return way * way * (3 - 2 * way);
    }

    /// <summary>How strong each harmonic is.</summary>
    double[] _Strengths(int count, double openness)
    {
        // closed lips let only a hum through
        double At(double closed, double open) => (closed + (open - closed) * openness) / Speaker.Size;
        var (first, second, third) = (At(250, Vowel.First), At(900, Vowel.Second), At(2200, Vowel.Third));
        return [.. Enumerable.Range(1, count).Select(k =>
        {
            var pitch = k * Speaker.Pitch;
            var mouth = _Resonance(pitch, first, 90)
                + _Resonance(pitch, second, 110) * 0.5 * openness * Speaker.Brightness
                + _Resonance(pitch, third, 170) * 0.2 * openness * Speaker.Brightness;
            return (mouth + 0.03) / Math.Pow(k, 0.7);
        })];
    }

    static double _Resonance(double pitch, double middle, double width) => 1 / (1 + Math.Pow((pitch - middle) / width, 2));
}
