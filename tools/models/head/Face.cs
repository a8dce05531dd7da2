using System.Numerics;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>The shape of a head without hair, and how its skin follows the joints of the face. The chin is at the height 0.</summary>
sealed class Face
{
    public static readonly Vector3 Middle = new(0, 0.13f, 0);

    const float HeightOfEyes = 0.121f, HeightOfMouth = 0.05f;

    public Face(Character character)
    {
        Character = character;
        Surface = _Sculpt(character.Features);
        EyeRadius = 0.0268f * character.Features.Eyes;
        var place = new Vector2(0.0365f, HeightOfEyes);
        LeftEye = new Vector3(place, Surface.FromFront(place.X, place.Y).Z - EyeRadius * 0.72f);
    }

    public Character Character { get; }
    public Features Features => Character.Features;
    public Sculpture Surface { get; }
    public float EyeRadius { get; }
    public Vector3 LeftEye { get; }

    /// <param name="side">1 is his left, -1 his right.</param>
    public Vector3 EyeAt(float side) => LeftEye * new Vector3(side, 1, 1);

    /// <summary>The line where the lips meet; its ends are raised a little.</summary>
    public float MouthAt(float x)
    {
        var share = x / Features.MouthWidth;
        return HeightOfMouth + 0.0078f * MathF.Min(share * share, 1.6f);
    }

    /// <summary>A point above the skin in a direction from the middle of the head, for hair and what is worn in it.</summary>
    public Vector3 Above(Vector3 direction, float lift) => Surface.Around(Middle, Vector3.Normalize(direction), lift);

    /// <param name="left">Degrees to his left from the front.</param>
    /// <param name="up">Degrees upwards.</param>
    public static Vector3 DirectionTo(float left, float up)
    {
        var ((x, z), (height, level)) = (MathF.SinCos(left * MathF.PI / 180), MathF.SinCos(up * MathF.PI / 180));
        return new(x * level, height, z * level);
    }

    public Vector3 CornerAt(float side) => Surface.FromFront(side * Features.MouthWidth, MouthAt(Features.MouthWidth));

    public JointBlend JointsAt(Vector3 point)
    {
        if (point.Z < 0.02f) return Joint.Head;
        var (x, above) = (MathF.Abs(point.X), point.Y - MouthAt(point.X));
        float Near(Vector3 place, float reach) => MathF.Exp(-Vector3.DistanceSquared(point, place) / (reach * reach));

        var left = 0.9f * Near(CornerAt(1), 0.017f);
        var right = 0.9f * Near(CornerAt(-1), 0.017f);
        var isBetween = MathF.Exp(-MathF.Pow(x / (Features.MouthWidth * 0.8f), 4));
        var middle = isBetween * (1 - left) * (1 - right) * Ramp.Between(0.05f, 0.07f, point.Z);
        var upper = above >= 0 ? middle * MathF.Exp(-above * above / 0.00014f) : 0;
        var lower = above < 0 ? middle * MathF.Exp(-above * above / 0.0002f) : 0;
        var brow = 0.6f * Near(new Vector3(MathF.CopySign(0.038f, point.X), 0.16f, 0.085f), 0.018f);

        // the border of the jaw runs from the corner of the mouth up to the ear
        var border = MouthAt(MathF.Min(x, Features.MouthWidth)) + 0.035f * Ramp.Between(0.03f, 0.085f, x);
        var softness = 0.0015f + 0.03f * Ramp.Between(Features.MouthWidth * 0.8f, 0.07f, x);
        var jaw = Ramp.Between(border + softness, border - softness, point.Y) * Ramp.Between(0.02f, 0.05f, point.Z);
        var rest = MathF.Max(1 - left - right - upper - lower - brow, 0);
        return new((Joint.Head, rest * (1 - jaw)), (Joint.Jaw, rest * jaw), (Joint.LeftCorner, left), (Joint.RightCorner, right),
            (Joint.UpperLip, upper), (Joint.LowerLip, lower), (point.X > 0 ? Joint.LeftBrow : Joint.RightBrow, brow));
    }

    static Sculpture _Sculpt(Features features)
    {
        var (jaw, chin, cheeks, nose) = (features.Jaw, features.Chin, features.Cheeks, features.NoseWidth);
        var tip = 0.094f - 0.008f * (features.NoseLength - 1);
        return new Sculpture()
            .Ball(new(0, 0.162f, -0.008f), new(0.094f, 0.1f, 0.104f), 0.01f)
            .Ball(new(0, 0.085f, 0.02f), new(0.069f * jaw, 0.08f, 0.072f), 0.04f)
            .OnBothSides((face, side) => face
                .Ball(new(side * 0.043f, 0.082f, 0.058f), new Vector3(0.031f * cheeks), 0.025f - 0.014f * features.Age)
                .Limb(new(side * 0.016f, 0.152f, 0.083f), new(side * 0.058f, 0.15f, 0.066f), 0.011f * features.Forehead, 0.01f, 0.022f)
                .Limb(new(side * 0.055f * jaw, 0.058f, 0.012f), new(side * 0.02f * jaw, 0.012f, 0.064f), 0.014f, 0.014f, 0.03f))
            .Ball(new(0, 0.015f, 0.07f), new Vector3(0.021f * chin, 0.017f * chin, 0.018f * chin), 0.022f)
            .Ball(new(0, 0.054f, 0.07f), new(0.036f, 0.024f, 0.028f), 0.02f)
            .Limb(new(0, 0.137f, 0.087f), new(0, tip + 0.007f, 0.108f), 0.0065f, 0.0085f * nose, 0.015f)
            .Ball(new(0, tip, 0.1135f), new(0.0122f * nose, 0.0112f, 0.0115f), 0.009f)
            .OnBothSides((face, side) => face
                .Ball(new(side * 0.0118f * nose, tip - 0.0015f, 0.102f), new(0.0062f * nose, 0.0058f, 0.0075f), 0.006f));
    }
}
