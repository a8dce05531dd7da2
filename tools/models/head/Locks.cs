using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Locks that lie side by side between a first and a last one.</summary>
/// <param name="Count">How many there are.</param>
/// <param name="First">From the root to the tip.</param>
/// <param name="Last">With as many spots.</param>
sealed record Locks(int Count, Spot[] First, Spot[] Last) : IHeadPart
{
    const int Steps = 9, Sides = 7;

    public float Width { get; init; } = 0.015f;
    public float Height { get; init; } = 0.008f;

    /// <summary>The share of the way from which a lock gets thinner.</summary>
    public float Taper { get; init; } = 0.45f;

    /// <summary>How much the locks differ.</summary>
    public float Disorder { get; init; } = 1;

    /// <summary>How many waves a lock has, and how wide they are.</summary>
    public (float Count, float Width) Waves { get; init; }

    /// <summary>The same on his right side.</summary>
    public bool IsPair { get; init; }

    public void AddTo(Mesh head, Face face)
    {
        for (var i = 0; i < Count; i++)
        {
            _Add(head, face, i, 1);
            if (IsPair) _Add(head, face, i, -1);
        }
    }

    void _Add(Mesh head, Face face, int index, int side)
    {
        var share = Count == 1 ? 0 : (float)index / (Count - 1);
        float Differ(float seed) => Disorder * MathF.Sin(index * 12.9898f + seed * 78.233f);

        Vector3[] points = [.. First.Zip(Last, (first, last) =>
        {
            var direction = Vector3.Lerp(Face.DirectionTo(first.Left * side, first.Up), Face.DirectionTo(last.Left * side, last.Up), share);
            return face.Above(direction, (float.Lerp(first.Lift, last.Lift, share) + Differ(first.Left) * 0.8f) / 1000);
        })];
        var (size, color) = (1 + 0.14f * Differ(3), face.Character.Hair.Shining(0.2f) * (1 + 0.07f * Differ(5)));
        head.AddStrand(_Wave(new Curve(points), index), Waves.Count > 0 ? Steps * 2 : Steps, Sides, along =>
        {
            var shape = size * MathF.Pow(Ramp.Between(-0.12f, 0.3f, along), 0.7f) * MathF.Pow(Ramp.Between(1.02f, Taper, along), 0.75f);
            return (Width * shape, Height * shape);
        }, point => point - Face.Middle, (point, along, top) =>
        {
            // light gathers where the hair bends
            var light = 0.82f + 0.12f * top + 0.22f * MathF.Exp(-MathF.Pow((along - 0.42f) / 0.17f, 2)) * MathF.Max(top, 0);
            return new Vertex(point, color * light, Joint.Head) { Shadow = 0.75f };
        });
    }

    Curve _Wave(Curve path, int index)
    {
        if (Waves.Count == 0) return path;
        return new Curve([.. Enumerable.Range(0, 25).Select(step =>
        {
            var (share, point) = (step / 24f, path[step / 24f]);
            var (sideways, outwards) = MathF.SinCos(share * Waves.Count * MathF.Tau + index * 0.9f);
            var away = Vector3.Normalize(point - Face.Middle);
            var side = Vector3.Normalize(Vector3.Cross(path.DirectionAt(share), away));
            return point + (side * sideways + away * outwards * 0.6f) * Waves.Width * Ramp.Between(0.15f, 0.6f, share);
        })]);
    }
}
