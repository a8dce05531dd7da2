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
    const float Reach = 0.085f, Farthest = 3, Darkest = 0.42f;

    /// <summary>Who gets less is covered; what is covered all around may still come out, such as teeth.</summary>
    const float LeastLight = 0.22f, Inside = 0.8f;

    static readonly Vector3[] Directions = [.. Enumerable.Range(0, Rays).Select(index =>
    {
        var height = 1 - 2 * (index + 0.5f) / Rays;
        var (x, z) = MathF.SinCos(index * 2.399963f);
        var radius = MathF.Sqrt(1 - height * height);
        return new Vector3(x * radius, height, z * radius);
    })];

    public static Mesh FallOn(Mesh mesh)
    {
        var tree = new TriangleTree(mesh);
        var normals = mesh.FindNormals();
        var (light, isSeen) = (new float[normals.Length], new bool[normals.Length]);
        Parallel.For(0, normals.Length, index => (light[index], isSeen[index]) = LookAround(tree, mesh.Vertices[index].Position, normals[index]));
        Soften(mesh, light);

        bool IsShown(int index) => isSeen[index] || mesh.Vertices[index].Joints.Shares.Any(part => part.Joint >= Joint.Jaw);
        return mesh.Rework(
            index => mesh.Vertices[index] with { Normal = normals[index], Color = Shade(mesh.Vertices[index].Color, float.Lerp(1, light[index], mesh.Vertices[index].Shadow)) },
            (a, b, c) => IsShown(a) || IsShown(b) || IsShown(c));
    }

    /// <summary>Evens the light out. What is covered takes it from its neighbours: the skin beside the hair stays bright, and so does a lid that moves out.</summary>
    static void Soften(Mesh mesh, float[] light)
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

    static (float Light, bool IsSeen) LookAround(TriangleTree tree, Vector3 point, Vector3 normal)
    {
        var (open, all, isSeen) = (0f, 0f, false);
        foreach (var direction in Directions)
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
    static Color Shade(Color color, float light)
    {
        var shade = float.Lerp(Darkest, 1, MathF.Pow(light, 0.8f));
        return color with { Rgb = color.Rgb * new Vector3(MathF.Pow(shade, 0.8f), shade, MathF.Pow(shade, 0.95f)) };
    }
}
