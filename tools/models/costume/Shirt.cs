using System.Numerics;
using Quillmoor.Tools.Models.Body;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Costume;

/// <summary>A shirt with a placket, small buttons and a collar.</summary>
sealed record Shirt : ICostumePart
{
    public float Lift => 0.0015f;

    /// <summary>How far the collar is open; 0 for one that is closed by a tie.</summary>
    public float Opening { get; init; }

    public void AddTo(Mesh mesh, Torso torso, Outfit outfit)
    {
        float[] heights =
        [
            -0.06f, 0.05f, 0.14f, 0.2f, 0.26f, 0.33f, 0.39f, 0.44f, 0.485f,
            0.535f, 0.56f, 0.58f, 0.597f, 0.612f, 0.626f, 0.64f, 0.652f, 0.664f,
        ];
        var bottom = 0.655f - Opening * 1.9f;
        torso.Wrap(mesh, heights, height => Opening * Ramp.Between(bottom, 0.662f, height), Lift, outfit.Shirt);
        torso.Lay(
            mesh,
            [new(-0.013f, 0.2f), new(-0.013f, bottom - 0.005f)],
            [new(0.013f, 0.2f), new(0.013f, bottom - 0.005f)],
            Lift, 0.002f, outfit.Shirt * 0.985f, 12);
        for (var height = 0.28f; height < bottom - 0.02f; height += 0.062f)
            torso.Sew(mesh, new(0, height), Lift + 0.003f, new(0.0045f, 0.0045f, 0.002f), 8, outfit.Shirt * 0.8f);
        _AddCollar(mesh, torso, outfit);
    }

    /// <summary>A band around the neck that is folded down and ends in two points.</summary>
    void _AddCollar(Mesh mesh, Torso torso, Outfit outfit)
    {
        const int columns = 32;

        // height, distance from the neck, how far it is folded down
        (float Height, float Distance, float Fold)[] section =
        [
            (0.652f, 0.003f, 0), (0.686f, 0.004f, 0), (0.693f, 0.007f, 0), (0.686f, 0.011f, 0.25f),
            (0.668f, 0.0145f, 0.7f), (0.656f, 0.0165f, 1), (0.657f, 0.013f, 1),
        ];
        mesh.AddRows(section.Reverse(), columns + 1, (part, column) =>
        {
            var share = (float)column / columns;
            var toFront = MathF.Exp(-MathF.Pow(MathF.Min(share, 1 - share) / 0.1f, 2));
            var start = 0.01f + Opening * 12 + 0.6f * part.Fold * toFront;
            var (x, z) = MathF.SinCos(start + (MathF.Tau - 2 * start) * share);
            var radius = torso.Measures.Neck + part.Distance;
            var point = new Vector3(x * radius, part.Height - toFront * (0.012f + 0.036f * part.Fold), z * radius);

            // it lies on the shoulders and on the chest
            var depth = 0.004f + part.Distance * 0.5f - torso.Surface.DistanceTo(point);
            if (depth > 0) point += torso.Surface.NormalAt(point) * depth;
            return new Vertex(point, outfit.Shirt, JointBlend.Between(Joint.Chest, Joint.Neck, 0.35f));
        }, isClosed: false);
    }
}
