using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Hair wound into a ball.</summary>
/// <param name="Spot">Where its middle is.</param>
/// <param name="Size">Its radius.</param>
sealed record Bun(Spot Spot, float Size) : IHeadPart
{
    public void AddTo(Mesh head, Face face)
    {
        var direction = Face.DirectionTo(Spot.Left, Spot.Up);
        var (center, hair) = (face.Above(direction, Spot.Lift / 1000), face.Character.Hair.Shining(0.25f));
        head.AddBall(center, new Vector3(Size, Size * 0.86f, Size), 20, point =>
        {
            // strands wind around it
            var way = (point - center) / Size;
            var groove = MathF.Sin(MathF.Atan2(way.X, way.Z) * 3 + way.Y * 5.5f);
            return new Vertex(center + way * Size * (1 + 0.035f * groove), hair * (0.95f + 0.13f * groove), Joint.Head);
        });
    }
}
