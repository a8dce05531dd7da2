using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>The skin of the head: fine in the face, coarse under the hair, warm on cheeks, nose and ears.</summary>
sealed class Skin : IHeadPart
{
    const int Rows = 50, Columns = 58;

    public void AddTo(Mesh head, Face face)
    {
        var skin = new Mesh();
        skin.AddRows([.. Enumerable.Range(0, Rows + 1).Select(row => RowAt(face, row))], isClosed: true);

        // eyes and mouth have an own, finer edge
        head.Add(skin.Rework(index => skin.Vertices[index], triangle => !skin.Corners.Skip(triangle * 3).Take(3).All(corner => IsHole(face, skin.Vertices[corner].Position))), Vector3.One, Vector3.Zero);
        AddSocket(head, face, 1);
        AddSocket(head, face, -1);
    }

    static Vertex[] RowAt(Face face, int row) => [.. Enumerable.Range(0, Columns).Select(column =>
    {
        // both run slowly through the face
        var (up, around) = (2f * row / Rows - 1, 2f * column / Columns - 1);
        var height = -0.32f + up * 0.8f + up * up * 0.32f + up * up * up * (MathF.PI / 2 - 0.8f);
        var angle = MathF.PI * (0.27f * around + 0.73f * around * around * around);
        height = Math.Clamp(height, -MathF.PI / 2, MathF.PI / 2);
        var (sin, cos) = MathF.SinCos(height);
        var (x, z) = MathF.SinCos(angle);
        var vertex = VertexAt(face, face.Surface.Around(Face.Middle, new Vector3(x * cos, sin, z * cos)));

        // nothing may look through the parted lips
        return IsMouth(face, vertex.Position) ? vertex with { Position = vertex.Position - Vector3.UnitZ * 0.014f } : vertex;
    })];

    /// <summary>The skin around an eye: above it ends in a crease, below it leads softly to the lid.</summary>
    static void AddSocket(Mesh head, Face face, int side)
    {
        const int rows = 6, columns = 32;
        var (eye, radius) = (face.EyeAt(side), face.EyeRadius);
        head.AddRows([.. Enumerable.Range(0, rows + 1).Select(row => Enumerable.Range(0, columns).Select(column =>
        {
            var (x, y) = MathF.SinCos(column * MathF.Tau / columns);
            var (share, below) = ((float)row / rows, Ramp.Between(0.1f, -0.6f, y));
            var distance = radius * float.Lerp(float.Lerp(0.74f, 0.56f, below), 1.18f, share);
            var skin = face.Surface.FromFront(eye.X + x * distance, eye.Y + y * distance);
            if (row == rows) return VertexAt(face, skin - Vector3.UnitZ * 0.0006f);

            var ball = eye.Z + MathF.Sqrt(MathF.Max(1.17f * radius * radius - distance * distance, 0));
            var height = float.Lerp(skin.Z - 0.002f * (1 - share) * (1 - share), float.Lerp(ball, skin.Z, Ramp.Between(0, 1, share)), below);
            var point = skin with { Z = height };

            // it catches light as the skin around it does: nobody looks tired
            return VertexAt(face, point) with { Normal = face.Surface.NormalAt(skin) };
        }).ToArray())], isClosed: true);
    }

    static Vertex VertexAt(Face face, Vector3 point) => new(point, ColorAt(face, point), face.JointsAt(point))
    {
        Normal = face.Surface.NormalAt(point),
        Shadow = point.Z < 0.03f ? 1 : Ramp.Between(1.2f, 1.9f, ToEye(face, point) / face.EyeRadius),
    };

    static float ToEye(Face face, Vector3 point) => new Vector2(MathF.Abs(point.X) - face.LeftEye.X, point.Y - face.LeftEye.Y).Length();

    static bool IsHole(Face face, Vector3 point)
    {
        return point.Z > 0.03f && (ToEye(face, point) < face.EyeRadius || IsMouth(face, point));
    }

    static bool IsMouth(Face face, Vector3 point)
    {
        var (x, y) = (point.X / (face.Features.MouthWidth * 0.93f), point.Y - face.MouthAt(point.X));
        return point.Z > 0.03f && x * x + MathF.Pow(y / (y > 0 ? 0.0038f : 0.006f), 2) < 1;
    }

    static Color ColorAt(Face face, Vector3 point)
    {
        var skin = face.Character.Skin;
        if (point.Z < 0) return skin;
        float Near(float x, float y, float reach)
        {
            var distance = new Vector2(MathF.Abs(point.X) - x, point.Y - y);
            return MathF.Exp(-distance.LengthSquared() / (reach * reach));
        }
        var warmth = 0.5f * Near(0.05f, 0.083f, 0.021f) + 0.38f * Near(0, 0.094f, 0.012f) + 0.12f * Near(0, 0.012f, 0.02f);
        var socket = 0.1f * MathF.Exp(-MathF.Pow((ToEye(face, point) / face.EyeRadius - 0.8f) / 0.3f, 2)) * Ramp.Between(-0.004f, 0.012f, point.Y - face.LeftEye.Y);
        return Color.Mix(skin, face.Character.Blush, warmth) * (1 - socket);
    }
}
