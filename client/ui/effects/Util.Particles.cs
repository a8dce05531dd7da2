using Avalonia;

namespace Quillmoor;

public static partial class Util
{
    /// <summary>Lets particles fly, to a target if one is given. Nothing happens without a source.</summary>
    public static void PlayParticleEffect(ParticleEffect? particles, int particleCount, Visual? attractorTarget = null)
    {
        if (particles == null) return;
        if (attractorTarget != null) particles.AttractorTarget = attractorTarget;
        particles.Count = particleCount;
        particles.Play();
    }
}
