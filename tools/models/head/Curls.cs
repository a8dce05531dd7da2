using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Short curls, close together, on top of the head.</summary>
/// <param name="Count">How many there are.</param>
/// <param name="Size">The radius of one.</param>
/// <param name="Height">How far they lie above the skin on the crown.</param>
/// <param name="Hairline">Degrees from the front to the back, and how many degrees above the middle of the head they start there.</param>
sealed record Curls(int Count, float Size, float Height, params (float Angle, float Height)[] Hairline) : IHeadPart
{
    public void AddTo(Mesh head, Face face)
    {
        var line = new Hairline(Hairline);
        var hair = face.Character.Hair.Shining(0.12f);
        for (var i = 0; i < Count; i++)
        {
            // spread evenly over a ball, as seeds are in a sunflower
            var up = MathF.Asin(1 - 1.75f * (i + 0.5f) / Count) * 180 / MathF.PI;
            var left = i * 137.508f % 360 - 180;
            var above = up - line.StartAt(left);
            if (above < 1 || MathF.Abs(left) > 125 && up < 55) continue; // the back needs none

            var (direction, differ) = (Face.DirectionTo(left, up), MathF.Sin(i * 12.9898f));
            var lift = float.Lerp(0.0015f, Height, Ramp.Between(0, 45, above)) + differ * Size * 0.22f;
            var (center, radius) = (face.Above(direction, lift), Size * (1 + 0.18f * differ) * (0.7f + 0.3f * Ramp.Between(0, 25, above)));
            _AddCurl(head, center, direction, radius, i * 2.4f, hair * (1 + 0.08f * differ));
        }
    }

    /// <summary>A strand that winds once around its middle and rises.</summary>
    static void _AddCurl(Mesh head, Vector3 center, Vector3 direction, float radius, float start, Color color)
    {
        var side = Vector3.Normalize(Vector3.Cross(direction, MathF.Abs(direction.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY));
        var up = Vector3.Cross(side, direction);
        Vector3[] points = [.. Enumerable.Range(0, 7).Select(index =>
        {
            var (x, y) = MathF.SinCos(start + index * 0.92f);
            return center + (side * x + up * y) * radius * (0.85f - 0.07f * index) + direction * radius * (0.17f * index - 0.25f);
        })];
        head.AddStrand(new Curve(points), 8, 5, share =>
        {
            var thickness = radius * 0.62f * MathF.Sqrt(Ramp.Between(-0.15f, 0.2f, share)) * MathF.Sqrt(Ramp.Between(1.1f, 0.75f, share));
            return (thickness, thickness);
        }, _ => direction, (point, _, top) => new Vertex(point, color * (0.84f + 0.3f * top), Joint.Head)
        {
            // the light falls on a curl as on a ball, so that no edges show
            Normal = Vector3.Normalize((point - center) / radius + direction * (0.5f + 0.6f * top)),
            Shadow = 0.7f,
        });
    }
}
