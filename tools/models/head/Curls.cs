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
            if (above < 1) continue;

            var (direction, differ) = (Face.DirectionTo(left, up), MathF.Sin(i * 12.9898f));
            var lift = float.Lerp(0.0015f, Height, Ramp.Between(0, 45, above)) + differ * Size * 0.22f;
            var (center, radius) = (face.Above(direction, lift), Size * (1 + 0.2f * differ) * (0.72f + 0.28f * Ramp.Between(0, 25, above)));
            head.AddBall(center, new Vector3(radius), 8, point =>
            {
                var outwards = Vector3.Dot(Vector3.Normalize(point - center), direction);
                return new Vertex(point, hair * (0.9f + 0.28f * outwards + 0.08f * differ), Joint.Head) { Normal = Vector3.Normalize(point - center + direction * radius * 0.5f), Shadow = 0.55f };
            });
        }
    }
}
