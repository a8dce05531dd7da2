using System.Numerics;
using Quillmoor.Tools.Models.Body;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>Bends an arm so that the hand gets to a place.</summary>
/// <param name="skeleton">Whose arm it is.</param>
/// <param name="side">1 for the left one, -1 for the right one.</param>
sealed class Reach(Skeleton skeleton, int side)
{
    readonly Joint _arm = side > 0 ? Joint.LeftArm : Joint.RightArm;

    /// <summary>Where the hand is at a moment, where its fingers point and where its palm faces; x leads away from the body.</summary>
    public readonly record struct Place(Keys Wrist, Keys Fingers, Keys Palm);

    public Movement AddTo(Movement movement, Place place) => movement
        .Turn(_arm, second => _Bend(place, second).Arm)
        .Turn(_arm + 1, second => _Bend(place, second).Forearm)
        .Turn(_arm + 2, second => _Bend(place, second).Hand);

    (Quaternion Arm, Quaternion Forearm, Quaternion Hand) _Bend(Place place, float second)
    {
        var away = new Vector3(side, 1, 1);
        var (shoulder, elbow, wrist) = (skeleton[_arm], skeleton[_arm + 1], skeleton[_arm + 2]);
        var (upper, lower) = (elbow - shoulder, wrist - elbow);

        // the elbow hangs down and a little outwards
        var way = place.Wrist[second] * away - shoulder;
        var distance = MathF.Min(way.Length(), (upper.Length() + lower.Length()) * 0.985f);
        var forwards = Vector3.Normalize(way);
        var along = (upper.LengthSquared() - lower.LengthSquared() + distance * distance) / (2 * distance);
        var down = _Reject(new Vector3(side * 0.75f, -1, -0.25f), forwards);
        var bentUpper = forwards * along + down * MathF.Sqrt(MathF.Max(upper.LengthSquared() - along * along, 0));
        var bentLower = forwards * distance - bentUpper;

        var arm = _Frame(bentUpper, bentLower) * Quaternion.Inverse(_Frame(upper, Vector3.UnitZ));
        var forearm = _Frame(bentLower, -bentUpper) * Quaternion.Inverse(_Frame(lower, Vector3.UnitZ));
        var hand = _Frame(place.Fingers[second] * away, -place.Palm[second] * away)
            * Quaternion.Inverse(_Frame(-Vector3.UnitY, Vector3.UnitZ));
        return (arm, Quaternion.Inverse(arm) * forearm, Quaternion.Inverse(forearm) * hand);
    }

    /// <summary>The part of a direction that stands upright on another.</summary>
    static Vector3 _Reject(Vector3 direction, Vector3 other) =>
        Vector3.Normalize(direction - other * Vector3.Dot(direction, other) / other.LengthSquared());

    static Quaternion _Frame(Vector3 along, Vector3 front)
    {
        var (y, z) = (Vector3.Normalize(along), _Reject(front, along));
        var x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }
}
