using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>How a dealer's bones are turned and moved, each seen from the one that carries it.</summary>
sealed class DealerPose(DealerModel model)
{
    public Quaternion[] Rotations { get; } = [.. model.Bones.Select(_ => Quaternion.Identity)];
    public Vector3[] Places { get; } = [.. model.Bones.Select(bone => bone.Place)];
    public Vector3[] Sizes { get; } = [.. model.Bones.Select(_ => Vector3.One)];

    /// <summary>Plays a movement of the model into the pose; one that the model doesn't have changes nothing.</summary>
    public DealerPose Add(string movement, float second = 0, float share = 1)
    {
        if (share > 0 && model.Movements.TryGetValue(movement, out var found)) found.AddTo(this, second, share);
        return this;
    }

    /// <summary>Turns a bone sideways and downwards, in radians, from where it is.</summary>
    public DealerPose Turn(string bone, float sideways, float downwards = 0)
    {
        var index = Array.FindIndex(model.Bones, found => found.Name == bone);
        if (index >= 0) Rotations[index] = Quaternion.CreateFromYawPitchRoll(sideways, downwards, 0) * Rotations[index];
        return this;
    }

    /// <summary>What brings the vertices of each bone to their places.</summary>
    public Matrix4x4[] PlaceBones()
    {
        var places = new Matrix4x4[model.Bones.Length];
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = Matrix4x4.CreateScale(Sizes[i])
                * Matrix4x4.CreateFromQuaternion(Rotations[i])
                * Matrix4x4.CreateTranslation(Places[i]);
            if (model.Bones[i].Carrier is >= 0 and var carrier) places[i] *= places[carrier];
        }
        for (var i = 0; i < places.Length; i++) places[i] = model.Bones[i].ToBone * places[i];
        return places;
    }
}
