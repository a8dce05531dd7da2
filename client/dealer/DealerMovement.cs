using System.Numerics;
using SharpGLTF.Animations;
using SharpGLTF.Schema2;

namespace Quillmoor.Dealer;

/// <summary>Moves some of the bones and leaves the others as they are, so that several can be played at once.</summary>
sealed class DealerMovement
{
    readonly List<(int Bone, ICurveSampler<Quaternion> Rotation)> _rotations = [];
    readonly List<(int Bone, ICurveSampler<Vector3> Place)> _places = [];
    readonly List<(int Bone, ICurveSampler<Vector3> Size)> _sizes = [];

    public DealerMovement(Animation animation, DealerBone[] bones)
    {
        Seconds = animation.Duration;
        foreach (var channel in animation.Channels)
        {
            var bone = Array.FindIndex(bones, bone => bone.Name == channel.TargetNode.Name);
            if (channel.GetRotationSampler() is { } rotation) _rotations.Add((bone, rotation.CreateCurveSampler(true)));
            if (channel.GetTranslationSampler() is { } place) _places.Add((bone, place.CreateCurveSampler(true)));
            if (channel.GetScaleSampler() is { } size) _sizes.Add((bone, size.CreateCurveSampler(true)));
        }
    }

    /// <summary>0 for a pose.</summary>
    public float Seconds { get; }

    /// <summary>Brings a pose nearer to this movement as it is at a moment: 0 is not at all, 1 is completely.</summary>
    public void AddTo(DealerPose pose, float second, float share)
    {
        foreach (var (bone, rotation) in _rotations) pose.Rotations[bone] = Quaternion.Slerp(pose.Rotations[bone], rotation.GetPoint(second), share);
        foreach (var (bone, place) in _places) pose.Places[bone] = Vector3.Lerp(pose.Places[bone], place.GetPoint(second), share);
        foreach (var (bone, size) in _sizes) pose.Sizes[bone] = share < 0.5f ? pose.Sizes[bone] : size.GetPoint(second);
    }
}
