using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Several parts as one, so that a recipe can name them together.</summary>
sealed record Hairstyle(params IHeadPart[] Parts) : IHeadPart
{
    public void AddTo(Mesh head, Face face)
    {
        foreach (var part in Parts) part.AddTo(head, face);
    }
}
