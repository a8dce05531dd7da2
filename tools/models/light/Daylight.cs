using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Light;

/// <summary>
/// Puts soft shadows into the colours where little light gets in, such as under the chin, and leaves out what nobody can
/// ever see, such as skin under clothes. Both cost nothing while the game draws.
/// </summary>
static class Daylight
{
    const int Rays = 72;
    const float SmallestSize = 1.5e-7f;
    const float Reach = 0.085f, Farthest = 3, Darkest = 0.42f;

    /// <summary>Who gets less is covered; what is covered all around may still come out, such as teeth.</summary>
    const float LeastLight = 0.22f, Inside = 0.8f;

    /// <summary>Points within a triangle, whose corners may all be covered.</summary>
    static readonly Vector3[] _inner =
        [new(0.34f, 0.33f, 0.33f), new(0.7f, 0.15f, 0.15f), new(0.15f, 0.7f, 0.15f), new(0.15f, 0.15f, 0.7f)];

    static readonly Vector3[] _directions = [.. Enumerable.Range(0, Rays).Select(index =>
    {
        var height = 1 - 2 * (index + 0.5f) / Rays;
        var (x, z) = MathF.SinCos(index * 2.399963f);
        var radius = MathF.Sqrt(1 - height * height);
        return new Vector3(x * radius, height, z * radius);
    })];

    /// <param name="mesh">What the light falls on.</param>
    /// <param name="moments">Where the joints are at different moments; the light is the mean of them.</param>
    public static Mesh FallOn(Mesh mesh, Matrix4x4[][] moments)
    {
        var normals = mesh.FindNormals();
        var (light, isSeen, isShown) = (new float[normals.Length], new bool[normals.Length], new bool[mesh.Corners.Count / 3]);
        foreach (var joints in moments)
        {
            Matrix4x4 PlaceOf(Vertex vertex) =>
                vertex.Joints.Shares.Aggregate(default(Matrix4x4), (sum, part) => sum + joints[(int)part.Joint] * part.Share);
            Matrix4x4[] places = [.. mesh.Vertices.Select(PlaceOf)];
            Vector3[] points = [.. mesh.Vertices.Select((vertex, index) => Vector3.Transform(vertex.Position, places[index]))];
            Vector3[] directions =
                [.. normals.Select((normal, index) => Vector3.Normalize(Vector3.TransformNormal(normal, places[index])))];
            var tree = new TriangleTree([.. mesh.Corners.Select(corner => points[corner]).Chunk(3)]);
            Parallel.For(0, normals.Length, index =>
            {
                var (open, isOpen) = _LookAround(tree, points[index], directions[index]);
                light[index] += open / moments.Length;
                isSeen[index] |= isOpen;
            });
            Parallel.For(0, isShown.Length, triangle =>
            {
                var (a, b, c) = (mesh.Corners[triangle * 3], mesh.Corners[triangle * 3 + 1], mesh.Corners[triangle * 3 + 2]);
                var normal = Vector3.Normalize(directions[a] + directions[b] + directions[c]);
                bool IsSeenAt(Vector3 share) =>
                    _LookAround(tree, points[a] * share.X + points[b] * share.Y + points[c] * share.Z, normal).IsSeen;
                isShown[triangle] |= isSeen[a] || isSeen[b] || isSeen[c]
                    || MovesOut(a) || MovesOut(b) || MovesOut(c) || _inner.Any(IsSeenAt);
            });
        }
        _Soften(mesh, light);

        // lids, lips and teeth come out later
        bool MovesOut(int index) => mesh.Vertices[index].Joints.Shares.Any(part => part.Joint >= Joint.Jaw);
        Vertex Lit(int index)
        {
            var vertex = mesh.Vertices[index];
            return vertex with { Normal = normals[index], Color = _Shade(vertex.Color, float.Lerp(1, light[index], vertex.Shadow)) };
        }
        return mesh.Rework(Lit, triangle => isShown[triangle] && _SizeOf(mesh, triangle) > SmallestSize);
    }

    /// <summary>In square metres.</summary>
    static float _SizeOf(Mesh mesh, int triangle)
    {
        var (a, b, c) = (PointAt(0), PointAt(1), PointAt(2));
        return Vector3.Cross(b - a, c - a).Length() / 2;

        Vector3 PointAt(int corner) => mesh.Vertices[mesh.Corners[triangle * 3 + corner]].Position;
    }

    /// <summary>
    /// Evens the light out. What is covered takes it from its neighbours: the skin beside the hair stays bright, and so does a
    /// lid that moves out.
    /// </summary>
    static void _Soften(Mesh mesh, float[] light)
    {
        bool[] isLit = [.. light.Select(value => value > LeastLight)], isKnown = [.. isLit];
        for (var round = 0; round < 12; round++)
        {
            var (sums, counts) = (new float[light.Length], new int[light.Length]);
            void Tell(int from, int to)
            {
                if (!isKnown[from]) return;
                sums[to] += light[from];
                counts[to]++;
            }

            for (var i = 0; i < mesh.Corners.Count; i += 3)
            {
                var (a, b, c) = (mesh.Corners[i], mesh.Corners[i + 1], mesh.Corners[i + 2]);
                Tell(a, b);
                Tell(b, c);
                Tell(c, a);
                Tell(a, c);
                Tell(c, b);
                Tell(b, a);
            }
            for (var i = 0; i < light.Length; i++)
            {
                if (counts[i] == 0 || isLit[i] && round > 1) continue;
                light[i] = isLit[i] ? (light[i] + sums[i] / counts[i]) / 2 : sums[i] / counts[i];
                isKnown[i] = true;
            }
        }
        for (var i = 0; i < light.Length; i++) light[i] = isKnown[i] ? light[i] : Inside;
    }

    static (float Light, bool IsSeen) _LookAround(TriangleTree tree, Vector3 point, Vector3 normal)
    {
        var (open, all, isSeen) = (0f, 0f, false);
        foreach (var direction in _directions)
        {
            var weight = Vector3.Dot(direction, normal);
            if (weight <= 0.05f) continue;
            var distance = tree.Follow(point + normal * 0.0018f, direction, Farthest);
            isSeen |= distance == Farthest;
            open += weight * Math.Min(distance / Reach, 1);
            all += weight;
        }
        return (open / all, isSeen);
    }

    /// <summary>Shadows are warm: red light gets farther through skin and cloth.</summary>
    static Color _Shade(Color color, float light)
    {
        var shade = float.Lerp(Darkest, 1, MathF.Pow(light, 0.8f));
        return color with { Rgb = color.Rgb * new Vector3(MathF.Pow(shade, 0.8f), shade, MathF.Pow(shade, 0.95f)) };
    }
}
