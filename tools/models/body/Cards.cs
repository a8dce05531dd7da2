using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Body;

/// <summary>The deck in the left hand and the card in the right one. Movements show and hide them.</summary>
static class Cards
{
    static readonly Vector2 Size = new(0.033f, 0.046f);
    static readonly Color Paper = "#F8F5EE", Edge = "#CFC8BC", Back = "#6A4BC4", Sign = "#D9CCF6";

    public static void AddTo(Mesh mesh, Skeleton skeleton)
    {
        AddStack(mesh, skeleton[Joint.Deck], 0.018f, Joint.Deck);
        AddStack(mesh, skeleton[Joint.Card], 0.0012f, Joint.Card);
    }

    /// <summary>The backs of the cards face away from the palm.</summary>
    static void AddStack(Mesh mesh, Vector3 middle, float height, Joint joint)
    {
        Vertex[] Row(float share, float depth, Color color) => [.. new[] { (1, 1), (1, -1), (-1, -1), (-1, 1) }.Select(corner =>
        {
            var place = new Vector3(corner.Item1 * Size.X * share, corner.Item2 * Size.Y * share, depth);
            return new Vertex(middle + place, color, joint) { Shadow = 0.3f };
        })];

        mesh.AddRows([Row(0, 0, Paper), Row(1, 0, Paper)], isClosed: true);
        mesh.AddRows([Row(1, 0, Edge), Row(1, -height, Edge)], isClosed: true);
        mesh.AddRows([Row(1, -height, Paper), Row(0.86f, -height, Paper)], isClosed: true);
        mesh.AddRows([Row(0.86f, -height, Back), Row(0.3f, -height, Back)], isClosed: true);
        mesh.AddRows([Row(0.3f, -height, Sign), Row(0, -height, Sign)], isClosed: true);
    }
}
