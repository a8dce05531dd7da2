using System.Numerics;

namespace Quillmoor.Tools.Models.Shapes;

/// <summary>A soft line through points (a Catmull-Rom curve).</summary>
sealed class Curve(params Vector3[] points)
{
    /// <summary>The point at a share of the way, from 0 to 1.</summary>
    public Vector3 this[float share]
    {
        get
        {
            var way = Math.Clamp(share, 0, 1) * (points.Length - 1);
            var start = Math.Min((int)way, points.Length - 2);
            var (t, before, after) = (way - start, Math.Max(start - 1, 0), Math.Min(start + 2, points.Length - 1));
            var (t2, t3) = (t * t, t * t * t);
            return (points[before] * (2 * t2 - t - t3) + points[start] * (2 - 5 * t2 + 3 * t3)
                + points[start + 1] * (t + 4 * t2 - 3 * t3) + points[after] * (t3 - t2)) * 0.5f;
        }
    }

    public Vector3 DirectionAt(float share) => Vector3.Normalize(this[share + 0.01f] - this[share - 0.01f]);
}
