using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>
/// Two shells around an eye that turn about the line through its corners, as a visor does, and the lashes at their edges.
/// </summary>
sealed class Lids(Face face, int side)
{
    const int Columns = 16;
    const float Thickness = 1.075f, Widest = 1.45f;

    /// <summary>Where the lower lid ends, in radians above the middle of the eye.</summary>
    public const float LowerHeight = -0.45f;

    readonly float _tilt = face.Features.EyeTilt * side;

    public void AddTo(Mesh head)
    {
        var (skin, paint) = (face.Character.Skin, face.Character.Lids ?? face.Character.Skin * 0.95f);
        var edge = face.Features.LidHeight;
        float[] above = [0, 0, 0.04f, 0.2f, 0.45f, 0.8f, 1.2f], below = [0, 0, 0.04f, 0.25f, 0.6f, 1];
        _AddShell(head, Eyes.JointOf(Joint.LeftUpperLid, side), paint, skin, [.. above.Select(way => edge + way)]);
        _AddShell(head, Eyes.JointOf(Joint.LeftLowerLid, side), skin * 0.97f, skin, [.. below.Select(way => LowerHeight - way)]);
        _AddLashes(head, edge);
    }

    void _AddShell(Mesh head, Joint joint, Color atEdge, Color farther, float[] heights)
    {
        var isUpper = heights[^1] > 0;
        Vertex[][] rows = [.. heights.Select((height, row) => Enumerable.Range(0, Columns + 1).Select(column =>
        {
            var radius = row == 0 ? 1.005f : row == 1 ? Thickness - 0.02f : Thickness;
            var color = Color.Mix(atEdge, farther, Ramp.Between(0.1f, 0.7f, MathF.Abs(height - heights[0])));
            var point = _PointAt(Widest * (2f * column / Columns - 1), height, radius);

            // the lower one belongs to the cheek, so it catches light as the cheek does, also when a smile raises it
            var normal = isUpper
                ? Vector3.Zero
                : Vector3.Normalize(face.Surface.NormalAt(face.Surface.FromFront(point.X, point.Y)) - Vector3.UnitY * 0.22f);
            return new Vertex(point, color, joint) { Normal = normal };
        }).ToArray())];
        head.AddRows(isUpper ? rows : [.. rows.Reverse()], isClosed: false);
    }

    void _AddLashes(Mesh head, float edge)
    {
        var lashes = face.Character.Lashes;
        Vector3[] points = [.. Enumerable.Range(0, 9).Select(index =>
        {
            var along = side * (-1.05f + 2.35f * index / 8);
            return _PointAt(along, edge, Thickness + 0.01f);
        })];

        // the outer end is drawn out
        points[^1] += new Vector3(side * 0.002f, 0.0035f, 0.001f) * lashes;
        var joint = Eyes.JointOf(Joint.LeftUpperLid, side);
        head.AddStrand(new Curve(points), 14, 6, share =>
            ((0.0009f + 0.0019f * lashes * MathF.Sqrt(share)) * Ramp.Between(0, 0.1f, share) * Ramp.Between(1.02f, 0.8f, share), 0.0012f),
            point => point - face.EyeAt(side), (point, _, _) => new Vertex(point, "#1C1216", joint));
    }

    /// <param name="along">From the right corner to the left one, in radians.</param>
    /// <param name="height">Above the middle of the eye, in radians.</param>
    /// <param name="radius">As a multiple of the eye's.</param>
    Vector3 _PointAt(float along, float height, float radius)
    {
        var ((x, front), (up, ahead)) = (MathF.SinCos(along), MathF.SinCos(height));
        var place = new Vector3(x, front * up, front * ahead) * face.EyeRadius * radius;
        return face.EyeAt(side) + Vector3.Transform(place, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, _tilt));
    }
}
