using Quillmoor.Tools.Models.Body;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Costume;

/// <summary>Small diamonds in rows, woven into a vest or a jacket.</summary>
/// <param name="Color">The colour of the thread.</param>
/// <param name="Lift">How far the cloth lies above the body.</param>
sealed record Embroidery(Color Color, float Lift) : ICostumePart
{
    const float Size = 0.0062f;

    public float Distance { get; init; } = 0.03f;

    /// <summary>From where to where it goes, seen from the middle.</summary>
    public (float Inner, float Outer) Width { get; init; } = (0.078f, 0.155f);

    public void AddTo(Mesh mesh, Torso torso, Outfit outfit)
    {
        var row = 0;
        for (var height = 0.36f; height < 0.585f; height += Distance * 0.6f, row++)
        {
            for (var x = Width.Inner + row % 2 * Distance / 2; x < Width.Outer; x += Distance)
            {
                AddDiamond(mesh, torso, x, height);
                AddDiamond(mesh, torso, -x, height);
            }
        }
    }

    void AddDiamond(Mesh mesh, Torso torso, float x, float height)
    {
        if (torso.Surface.FromFront(x * 1.08f, height, Lift).Z < 0) return; // beside the body

        Vertex At(float right, float up, float lift)
        {
            var point = torso.Surface.FromFront(x + right * Size, height + up * Size * 1.35f, Lift + lift);
            return new Vertex(point, Color.Shining(0.7f), Torso.JointsAt(point));
        }
        Vertex[] middle = [.. Enumerable.Repeat(At(0, 0, 0.0022f), 4)];
        mesh.AddRows([middle, [At(0, 1, 0.0008f), At(1, 0, 0.0008f), At(0, -1, 0.0008f), At(-1, 0, 0.0008f)]], isClosed: true);
    }
}
