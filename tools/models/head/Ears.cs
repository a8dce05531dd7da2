using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Ears with a rim, a hollow and a lobe.</summary>
sealed class Ears : IHeadPart
{
    const int Columns = 12;

    /// <summary>From the hollow over the rim to the back: distance from the middle, and how far it stands out.</summary>
    static readonly (float Distance, float Lift)[] _section =
    [
        (0.02f, -0.0035f), (0.3f, -0.003f), (0.48f, 0.0015f), (0.62f, 0.003f), (0.74f, 0.0012f),
        (0.88f, 0.0045f), (1, 0.003f), (0.98f, -0.002f), (0.7f, -0.008f),
    ];

    public static readonly Vector3 Place = new(0.0885f, 0.109f, -0.004f);

    public void AddTo(Mesh head, Face face)
    {
        var skin = Color.Mix(face.Character.Skin, face.Character.Blush, 0.22f);
        foreach (var side in new[] { 1, -1 })
        {
            // turned a little to the front
            var outwards = Vector3.Normalize(new Vector3(side * 0.85f, 0, 0.52f));
            var back = Vector3.Normalize(new Vector3(side * 0.52f, 0.12f, -0.85f));
            head.AddRows(_section, Columns, (part, column) =>
            {
                var (x, y) = MathF.SinCos(side * column * MathF.Tau / Columns);
                var width = 0.0165f + 0.0045f * y;
                var place = (back * x * width + Vector3.UnitY * y * 0.0255f) * part.Distance + outwards * part.Lift;
                return new Vertex(Place * new Vector3(side, 1, 1) + place, skin * (part.Lift < 0 ? 0.86f : 1), Joint.Head);
            }, isClosed: true);
        }
    }
}
