using System.Numerics;
using Quillmoor.Tools.Models.Body;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>All that a dealer can do.</summary>
static class Movements
{
    /// <summary>Moments in which all is shown that can ever be seen.</summary>
    public static Matrix4x4[][] MomentsOf(Skeleton skeleton, Character character) => [.. BodyMovements.Of(skeleton, character.Rest)
        .Select(movement => movement.JointsAt(skeleton, movement.Name == "clap" ? 0.48f : 0.36f))];

    public static IEnumerable<Movement> Of(Skeleton skeleton, Character character) =>
        [.. BodyMovements.Of(skeleton, character.Rest), .. FaceMovements.Of(character.Features)];
}
