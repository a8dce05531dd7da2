using System.Numerics;

namespace Quillmoor.Tools.Models.Shapes;

/// <summary>A body of balls and limbs that melt into each other like clay.</summary>
sealed class Sculpture
{
    readonly List<(Func<Vector3, float> Distance, float Softness)> _parts = [];

    /// <param name="center">The middle of the ball.</param>
    /// <param name="size">Width, height and depth, from the middle outwards.</param>
    /// <param name="softness">How far it melts into what is there already.</param>
    public Sculpture Ball(Vector3 center, Vector3 size, float softness) => _Add(point => _ToBall(point - center, size), softness);

    /// <summary>A limb that may be thicker at one end.</summary>
    public Sculpture Limb(Vector3 start, Vector3 end, float startRadius, float endRadius, float softness) => _Add(point =>
    {
        var way = end - start;
        var share = Math.Clamp(Vector3.Dot(point - start, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(point, start + way * share) - float.Lerp(startRadius, endRadius, share);
    }, softness);

    /// <summary>Adds the same to both sides: 1 is his left, -1 his right.</summary>
    public Sculpture OnBothSides(Action<Sculpture, float> add)
    {
        add(this, 1);
        add(this, -1);
        return this;
    }

    /// <summary>How far a point lies outside; less than 0 inside.</summary>
    public float DistanceTo(Vector3 point)
    {
        var distance = 1f;
        foreach (var (part, softness) in _parts) distance = _Melt(distance, part(point), softness);
        return distance;
    }

    /// <summary>Where a ray from outside first comes as near as the lift.</summary>
    public Vector3 Meet(Vector3 from, Vector3 direction, float lift = 0)
    {
        for (var step = 0; step < 90; step++)
        {
            var distance = DistanceTo(from) - lift;
            if (distance < 0.00002f) break;
            from += direction * distance * 0.8f;
        }
        return from;
    }

    /// <summary>The point of the surface that lies in a direction from a point inside.</summary>
    public Vector3 Around(Vector3 inside, Vector3 direction, float lift = 0) => Meet(inside + direction * 0.5f, -direction, lift);

    /// <summary>The point of the surface that is seen from the front at some place; beside the body it is the nearest one.</summary>
    public Vector3 FromFront(float x, float y, float lift = 0)
    {
        var point = Meet(new Vector3(x, y, 0.4f), -Vector3.UnitZ, lift);
        return point.Z > -0.2f || MathF.Abs(x) < 0.01f ? point : FromFront(x * 0.96f, y, lift);
    }

    public Vector3 NormalAt(Vector3 point)
    {
        const float step = 0.0008f;
        float Slope(Vector3 way) => DistanceTo(point + way * step) - DistanceTo(point - way * step);
        return Vector3.Normalize(new Vector3(Slope(Vector3.UnitX), Slope(Vector3.UnitY), Slope(Vector3.UnitZ)));
    }

    Sculpture _Add(Func<Vector3, float> distance, float softness)
    {
        _parts.Add((distance, softness));
        return this;
    }

    static float _ToBall(Vector3 point, Vector3 size)
    {
        var (near, far) = ((point / size).Length(), (point / (size * size)).Length());
        return far == 0 ? -MathF.Min(size.X, MathF.Min(size.Y, size.Z)) : near * (near - 1) / far;
    }

    static float _Melt(float first, float second, float softness)
    {
        var share = MathF.Max(softness - MathF.Abs(first - second), 0) / softness;
        return MathF.Min(first, second) - share * share * softness * 0.25f;
    }
}
