using System.Numerics;
using Quillmoor.Tools.Models.Head;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>Blinks, expressions, and lips for each group of letters.</summary>
static class FaceMovements
{
    public static IEnumerable<Movement> Of(Features features) =>
    [
        _Blink(features),
        _Mouth("idle_expression", features),
        _Mouth(
            "smile", features, jaw: 0.085f, corners: new(0.0078f, 0.0062f, -0.0035f),
            upper: 0.0028f, lower: 0.001f, brows: 0.0045f, cheeks: 0.22f),
        _Mouth("lip_aei", features, jaw: 0.15f, corners: new(0.002f, -0.002f, 0), upper: 0.0015f, brows: 0.001f),
        _Mouth("lip_bmp", features, corners: new(-0.001f, 0, 0), upper: -0.0012f, lower: 0.0012f),
        _Mouth("lip_cdn", features, jaw: 0.06f, corners: new(0.0015f, 0, 0), upper: 0.001f, lower: -0.001f),
        _Mouth("lip_ouw", features, jaw: 0.1f, corners: new(-0.0135f, -0.0075f, 0.005f), upper: -0.001f, forward: 0.005f, brows: 0.002f),
    ];

    static Movement _Blink(Features features)
    {
        var movement = new Movement("blink", 0.2f);
        var way = features.LidHeight - Lids.LowerHeight - 0.1f;
        var upper = new Keys((0, Vector3.Zero), (0.07f, new(way, 0, 0)), (0.1f, new(way, 0, 0)), (0.2f, Vector3.Zero));
        var lower = new Keys((0, Vector3.Zero), (0.07f, new(-0.1f, 0, 0)), (0.2f, Vector3.Zero));
        foreach (var side in new[] { 1, -1 })
        {
            movement.Turn(Eyes.JointOf(Joint.LeftUpperLid, side), second => _AlongEye(features, side, upper[second].X));
            movement.Turn(Eyes.JointOf(Joint.LeftLowerLid, side), second => _AlongEye(features, side, lower[second].X));
        }
        return movement;
    }

    /// <param name="name">Under which the game finds it.</param>
    /// <param name="features">Whose face it is.</param>
    /// <param name="jaw">How far the jaw drops, in radians.</param>
    /// <param name="corners">How far the corners of the mouth go outwards, up and ahead.</param>
    /// <param name="upper">How far the upper lip is raised.</param>
    /// <param name="lower">How far the lower lip is raised.</param>
    /// <param name="forward">How far both stand out.</param>
    /// <param name="brows">How far the brows are raised.</param>
    /// <param name="cheeks">How far the cheeks push the lower lids up, in radians.</param>
    static Movement _Mouth(
        string name, Features features, float jaw = 0, Vector3 corners = default,
        float upper = 0, float lower = 0, float forward = 0, float brows = 0, float cheeks = 0) =>
        new Movement(name, 0)
            .Turn(Joint.Jaw, (0, new(jaw, 0, 0)))
            .ShiftPair(Joint.LeftCorner, (0, corners))
            .Shift(Joint.UpperLip, (0, new(0, upper, forward))).Shift(Joint.LowerLip, (0, new(0, lower, forward)))
            .ShiftPair(Joint.LeftBrow, (0, new(0, brows, 0)))
            .Turn(Joint.LeftLowerLid, _ => _AlongEye(features, 1, -cheeks))
            .Turn(Joint.RightLowerLid, _ => _AlongEye(features, -1, -cheeks));

    /// <summary>Turns a lid about the line through the corners of the eye.</summary>
    static Quaternion _AlongEye(Features features, int side, float angle)
    {
        var tilt = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, features.EyeTilt * side);
        return tilt * Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle) * Quaternion.Inverse(tilt);
    }
}
