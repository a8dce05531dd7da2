using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Body;

/// <summary>The neck, and as much of the chest as a wide collar leaves free.</summary>
static class Neck
{
    public static void AddTo(Mesh mesh, Torso torso, Character character)
    {
        const int sides = 22;
        float[] heights = [0.5f, 0.54f, 0.575f, 0.6f, 0.622f, 0.64f, 0.656f, 0.675f, 0.7f, 0.73f, 0.77f, 0.81f];
        mesh.AddRows(heights, sides, (height, index) =>
        {
            var (x, z) = MathF.SinCos(index * MathF.Tau / sides);
            var direction = new Vector3(x, 0, z);

            // under the shirt it keeps away from the cloth
            var isOpen = MathF.Exp(-x * x / 0.25f) * Ramp.Between(0, 0.3f, z);
            var lift = -0.01f * Ramp.Between(0.65f, 0.62f, height) * (1 - isOpen);
            var point = torso.Surface.Meet(new Vector3(0, height, 0) + direction * 0.5f, -direction, lift);
            return new Vertex(point, character.Skin * 0.97f, Torso.JointsAt(point));
        }, isClosed: true);
    }
}
