namespace Quillmoor.Rewards.Machines;

/// <summary>How high a machine's lamps rise with the sound.</summary>
public static class SoundLevel
{
    /// <summary>The band of the ratchets and marimbas.</summary>
    const int FrequencySlider = 5;

    /// <summary>The logarithm of what counts as silence.</summary>
    const double FreqAtSilence = -23.35;

    /// <summary>What is heard lies in the upper part of the scale.</summary>
    const double LeastHeard = 0.55;

    /// <returns>0 in silence, 1 at full volume.</returns>
    public static double Of(float[] spectrum)
    {
        var strength = Math.Max(FreqAtSilence, Math.Log(spectrum[FrequencySlider]));
        return Math.Clamp((1 - strength / FreqAtSilence - LeastHeard) / (1 - LeastHeard), 0, 1);
    }
}
