using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Body;

/// <summary>The deck in the left hand and the card in the right one. Movements show and hide them.</summary>
static class Cards
{
    static readonly Vector2 _size = new(0.033f, 0.046f);
    static readonly Color _paper = "#F8F5EE", _edge = "#CFC8BC", _back = "#6A4BC4", _sign = "#D9CCF6";

    public static void AddTo(Mesh mesh, Skeleton skeleton)
    {
        _AddStack(mesh, skeleton[Joint.Deck], 0.018f, Joint.Deck);
        _AddStack(mesh, skeleton[Joint.Card], 0.0012f, Joint.Card);
    }

    /// <summary>The backs of the cards face away from the palm.</summary>
    static void _AddStack(Mesh mesh, Vector3 middle, float height, Joint joint)
    {
        Vertex[] Row(float share, float depth, Color color) => [.. new[] { (1, 1), (1, -1), (-1, -1), (-1, 1) }.Select(corner =>
        {
            var place = new Vector3(corner.Item1 * _size.X * share, corner.Item2 * _size.Y * share, depth);
            return new Vertex(middle + place, color, joint) { Shadow = 0.3f };
        })];

        mesh.AddRows([Row(0, 0, _paper), Row(1, 0, _paper)], isClosed: true);
        mesh.AddRows([Row(1, 0, _edge), Row(1, -height, _edge)], isClosed: true);
        mesh.AddRows([Row(1, -height, _paper), Row(0.86f, -height, _paper)], isClosed: true);
        mesh.AddRows([Row(0.86f, -height, _back), Row(0.3f, -height, _back)], isClosed: true);
        mesh.AddRows([Row(0.3f, -height, _sign), Row(0, -height, _sign)], isClosed: true);
    }
}
