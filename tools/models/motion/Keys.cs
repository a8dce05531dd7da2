using System.Numerics;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>Values at some seconds, with a soft way from one to the next.</summary>
sealed class Keys(params (float Second, Vector3 Value)[] keys)
{
    public Vector3 this[float second]
    {
        get
        {
            var next = Array.FindIndex(keys, key => key.Second > second);
            if (next == 0) return keys[0].Value;
            if (next < 0) return keys[^1].Value;

            var (start, end) = (keys[next - 1], keys[next]);
            var length = end.Second - start.Second;
            var t = (second - start.Second) / length;
            var (t2, t3) = (t * t, t * t * t);
            return start.Value * (2 * t3 - 3 * t2 + 1) + _SpeedAt(next - 1) * length * (t3 - 2 * t2 + t)
                + end.Value * (3 * t2 - 2 * t3) + _SpeedAt(next) * length * (t3 - t2);
        }
    }

    /// <summary>0 at both ends and wherever the direction changes: nothing swings too far, and what rests, rests.</summary>
    Vector3 _SpeedAt(int key)
    {
        if (key == 0 || key == keys.Length - 1) return Vector3.Zero;
        var before = (keys[key].Value - keys[key - 1].Value) / (keys[key].Second - keys[key - 1].Second);
        var after = (keys[key + 1].Value - keys[key].Value) / (keys[key + 1].Second - keys[key].Second);
        return new(_Mean(before.X, after.X), _Mean(before.Y, after.Y), _Mean(before.Z, after.Z));
    }

    static float _Mean(float before, float after) => before * after <= 0 ? 0 : 2 * before * after / (before + after);
}
