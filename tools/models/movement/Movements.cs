using Quillmoor.Tools.Models.Body;

namespace Quillmoor.Tools.Models.Movement;

/// <summary>All that a dealer can do.</summary>
static class Movements
{
    public static IEnumerable<Movement> Of(Skeleton skeleton, Character character) =>
        [.. BodyMovements.Of(skeleton), .. FaceMovements.Of(character.Features)];
}
