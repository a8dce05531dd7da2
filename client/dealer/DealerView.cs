using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>From where a dealer is seen.</summary>
/// <param name="Eye">The place of the camera.</param>
/// <param name="Target">What stands in the middle of the picture.</param>
/// <param name="Height">The angle between the upper and the lower edge, in radians.</param>
readonly record struct DealerView(Vector3 Eye, Vector3 Target, float Height)
{
    /// <summary>As a player sees him from his seat.</summary>
    public static DealerView FromSeat { get; } = new(new(0, 0.72f, 2.6f), new(0, 0.6125f, 0), 0.4245f);

    /// <summary>From nearer: his face counts, and his hands are behind the edge of the table.</summary>
    public static DealerView Near { get; } = new(new(0, 0.79f, 2.6f), new(0, 0.685f, 0), 0.3415f);

    /// <summary>Head and shoulders, for those who choose a dealer.</summary>
    public static DealerView Portrait { get; } = new(new(0, 0.88f, 2.6f), new(0, 0.82f, 0), 0.25f);

    public Matrix4x4 GetMatrix(float aspect) =>
        Matrix4x4.CreateLookAt(Eye, Target, Vector3.UnitY) * Matrix4x4.CreatePerspectiveFieldOfView(Height, aspect, 0.1f, 10);
}
