using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>Moves some of the bones and leaves the others as they are, so that several can be played at once.</summary>
sealed record DealerMovement(DealerTrack<Quaternion>[] Turns, DealerTrack<Vector3>[] Shifts, DealerTrack<Vector3>[] Sizes)
{
    public const float StepsPerSecond = 15;

    /// <summary>0 for a pose.</summary>
    public float Seconds { get; } = (Turns.Select(track => track.Steps.Length)
        .Concat(Shifts.Select(track => track.Steps.Length))
        .FirstOrDefault(1) - 1) / StepsPerSecond;

    /// <summary>Brings a pose nearer to this movement as it is at a moment: 0 is not at all, 1 is completely.</summary>
    public void AddTo(DealerPose pose, float second, float share)
    {
        var step = Math.Clamp(second, 0, Seconds) * StepsPerSecond;
        var (last, way) = ((int)step, step % 1);
        foreach (var (bone, steps) in Turns)
        {
            var turn = Quaternion.Slerp(steps[last], steps[Math.Min(last + 1, steps.Length - 1)], way);
            pose.Rotations[bone] = Quaternion.Slerp(pose.Rotations[bone], turn, share);
        }
        foreach (var (bone, steps) in Shifts)
        {
            var place = Vector3.Lerp(steps[last], steps[Math.Min(last + 1, steps.Length - 1)], way);
            pose.Places[bone] = Vector3.Lerp(pose.Places[bone], place, share);
        }
        foreach (var (bone, steps) in Sizes) pose.Sizes[bone] = share < 0.5f ? pose.Sizes[bone] : steps[last];
    }
}

/// <summary>Where a movement brings one bone, step by step.</summary>
readonly record struct DealerTrack<T>(int Bone, T[] Steps);
