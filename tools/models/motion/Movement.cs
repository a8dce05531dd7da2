using System.Numerics;
using Quillmoor.Dealer;
using Quillmoor.Tools.Models.Body;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>How joints move. Whatever it doesn't name stays as it is, so that several can be played at once.</summary>
/// <param name="Name">Under which the game finds it.</param>
/// <param name="Seconds">Its length; a pose has none.</param>
sealed record Movement(string Name, float Seconds)
{
    readonly Dictionary<Joint, Func<float, Quaternion>> _turns = [];
    readonly Dictionary<Joint, Func<float, Vector3>> _shifts = [], _sizes = [];

    /// <summary>Turns a joint forwards, sideways and tilts it, in radians.</summary>
    public Movement Turn(Joint joint, params (float Second, Vector3 Angles)[] keys)
    {
        var angles = new Keys(keys);
        return Turn(joint, second => _ToRotation(angles[second]));
    }

    public Movement Turn(Joint joint, Func<float, Quaternion> rotation)
    {
        _turns[joint] = rotation;
        return this;
    }

    /// <summary>Moves a joint away from its usual place.</summary>
    public Movement Shift(Joint joint, params (float Second, Vector3 Way)[] keys)
    {
        var way = new Keys(keys);
        _shifts[joint] = second => way[second];
        return this;
    }

    /// <summary>Shows a thing during some of the time and hides it otherwise.</summary>
    public Movement Show(Joint joint, float from = 0, float to = 0)
    {
        _sizes[joint] = second => new Vector3(second >= from && second < to ? 1 : 0.001f);
        return this;
    }

    /// <summary>The same for a pair: what the left joint does, the right one mirrors.</summary>
    public Movement ShiftPair(Joint left, params (float Second, Vector3 Way)[] keys) =>
        Shift(left, keys).Shift(left + 1, [.. keys.Select(key => (key.Second, key.Way * new Vector3(-1, 1, 1)))]);

    /// <summary>What brings the vertices of each joint to their places at a moment.</summary>
    public Matrix4x4[] JointsAt(Skeleton skeleton, float second)
    {
        var places = new Matrix4x4[Skeleton.Joints.Length];
        foreach (var joint in Skeleton.Joints)
        {
            var parent = Skeleton.ParentOf(joint);
            var shift = _shifts.GetValueOrDefault(joint)?.Invoke(second) ?? Vector3.Zero;
            var place = skeleton[joint] - (parent is { } carrier ? skeleton[carrier] : Vector3.Zero) + shift;
            places[(int)joint] = Matrix4x4.CreateScale(_sizes.GetValueOrDefault(joint)?.Invoke(second) ?? Vector3.One)
                * Matrix4x4.CreateFromQuaternion(_turns.GetValueOrDefault(joint)?.Invoke(second) ?? Quaternion.Identity)
                * Matrix4x4.CreateTranslation(place) * (parent is { } above ? places[(int)above] : Matrix4x4.Identity);
        }
        return [.. Skeleton.Joints.Select(joint => Matrix4x4.CreateTranslation(-skeleton[joint]) * places[(int)joint])];
    }

    /// <summary>The movement as the game plays it.</summary>
    public DealerMovement ForGame(DealerBone[] bones) => new(
        [.. _turns.Select(turn => new DealerTrack<Quaternion>((int)turn.Key, _Sample(turn.Value)))],
        [.. _shifts.Select(shift => new DealerTrack<Vector3>(
            (int)shift.Key, _Sample(second => bones[(int)shift.Key].Place + shift.Value(second))))],
        [.. _sizes.Select(size => new DealerTrack<Vector3>((int)size.Key, _Sample(size.Value)))]);

    static Quaternion _ToRotation(Vector3 angles) => Quaternion.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);

    T[] _Sample<T>(Func<float, T> valueAt)
    {
        var steps = (int)MathF.Round(Seconds * DealerMovement.StepsPerSecond);
        return [.. Enumerable.Range(0, steps + 1).Select(step => valueAt(step / DealerMovement.StepsPerSecond))];
    }
}
