using System.Numerics;
using Quillmoor.Tools.Models.Body;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>Standing, dealing and clapping.</summary>
static class BodyMovements
{
    static readonly Vector3 Down = -Vector3.UnitY;

    public static IEnumerable<Movement> Of(Skeleton skeleton, Rest rest) => [Idle(skeleton, rest), Distribute(skeleton), Clap(skeleton)];

    /// <summary>Breathes, shifts his weight and glances around, his hands on the table.</summary>
    static Movement Idle(Skeleton skeleton, Rest rest)
    {
        var (onRight, onLeft) = (new Vector3(-0.006f, 0, 0), new Vector3(0.007f, -0.001f, 0));
        var (toRight, toLeft) = (new Vector3(0, -0.03f, 0.016f), new Vector3(0, 0.035f, -0.018f));
        var idle = new Movement("idle", 8)
            .Shift(Joint.Hips, (0, onRight), (1.6f, onRight), (3, onLeft), (5.8f, onLeft), (7.2f, onRight), (8, onRight))
            .Turn(Joint.Spine, (0, toRight), (1.6f, toRight), (3, toLeft), (5.8f, toLeft), (7.2f, toRight), (8, toRight))
            .Turn(Joint.Chest, (0, new(0.006f, 0, 0)), (1.7f, new(-0.009f, 0, 0)), (4, new(0.006f, 0, 0)), (5.7f, new(-0.009f, 0, 0)), (8, new(0.006f, 0, 0)))
            .Turn(Joint.Neck, (0, new(0.03f, 0, 0)), (1.7f, new(0.039f, 0, 0)), (4, new(0.03f, 0, 0)), (5.7f, new(0.039f, 0, 0)), (8, new(0.03f, 0, 0)))
            .Turn(Joint.Head, (0, new(0, 0.05f, 0.035f)), (2.1f, new(0, 0.05f, 0.035f)), (2.8f, new(0.02f, 0.3f, 0.01f)), (4.1f, new(0.02f, 0.27f, 0)), (4.9f, new(0, -0.12f, -0.05f)), (7, new(0, -0.1f, -0.045f)), (8, new(0, 0.05f, 0.035f)))
            .Turn(Joint.LeftEye, Glance).Turn(Joint.RightEye, Glance)
            .Show(Joint.Deck, to: -1).Show(Joint.Card, to: -1);

        Reach.Place Lie(Vector3 wrist, float sway) => new(
            new((0, wrist), (1.6f, wrist), (3, wrist + new Vector3(sway, 0.002f, 0)), (5.8f, wrist + new Vector3(sway, 0.002f, 0)), (7.2f, wrist), (8, wrist)),
            new((0, rest.Fingers)), new((0, Down + new Vector3(-0.2f, 0, 0))));
        new Reach(skeleton, 1).AddTo(idle, Lie(rest.Left, -0.005f));
        return new Reach(skeleton, -1).AddTo(idle, Lie(rest.Right, 0.005f));
    }

    /// <summary>The eyes arrive before the head does.</summary>
    static readonly (float, Vector3)[] Glance =
    [
        (0, Vector3.Zero), (2, Vector3.Zero), (2.15f, new(0.03f, 0.24f, 0)), (2.8f, new(0, 0.05f, 0)), (4, new(0, 0.04f, 0)),
        (4.15f, new(0, -0.26f, 0)), (4.9f, new(0, -0.03f, 0)), (7.2f, Vector3.Zero), (8, Vector3.Zero),
    ];

    /// <summary>Takes a card from the deck and throws it ahead. Repeated, he deals one after the other.</summary>
    static Movement Distribute(Skeleton skeleton)
    {
        const float length = 0.8f;
        var movement = new Movement("distribute", length)
            .Turn(Joint.Chest, (0, new(0.03f, 0.05f, 0)), (0.36f, new(0.07f, 0.12f, 0)), (length, new(0.03f, 0.05f, 0)))
            .TurnFingers(Joint.LeftFingers, 0.5f, 0.6f).TurnFingers(Joint.RightFingers, 0.25f, 0.5f)
            .Show(Joint.Deck, to: length + 1).Show(Joint.Card, from: 0.08f, to: 0.38f);

        new Reach(skeleton, 1).AddTo(movement, new(
            new((0, new(0.092f, 0.478f, 0.215f)), (0.36f, new(0.096f, 0.472f, 0.21f)), (length, new(0.092f, 0.478f, 0.215f))),
            new((0, new(-0.72f, 0.12f, 0.68f))), new((0, new(-0.15f, 0.85f, 0.42f)))));
        return new Reach(skeleton, -1).AddTo(movement, new(
            new((0, new(0.065f, 0.53f, 0.24f)), (0.14f, new(0.075f, 0.535f, 0.235f)), (0.36f, new(0.145f, 0.53f, 0.33f)), (0.5f, new(0.14f, 0.528f, 0.32f)), (length, new(0.065f, 0.53f, 0.24f))),
            new((0, new(-0.75f, -0.28f, 0.6f)), (0.14f, new(-0.75f, -0.1f, 0.6f)), (0.36f, new(0.12f, 0.02f, 1)), (0.5f, new(0.12f, -0.12f, 1)), (length, new(-0.75f, -0.28f, 0.6f))),
            new((0, Down), (0.36f, new(-0.3f, -1, 0)), (length, Down))));
    }

    /// <summary>Claps five times before the chest, for a big win.</summary>
    static Movement Clap(Skeleton skeleton)
    {
        const int claps = 5;
        const float start = 0.35f, beat = 0.28f, length = start + claps * beat + 0.35f;
        var rest = Rest.Apart;
        var (open, closed) = (new Vector3(0.085f, 0.505f, 0.215f), new Vector3(0.0245f, 0.512f, 0.228f));
        (float, Vector3)[] wrists =
        [
            (0, rest.Left), (start, open),
            .. Enumerable.Range(0, claps).SelectMany(clap => new[] { (start + (clap + 0.45f) * beat, closed), (start + (clap + 1) * beat, open) }),
            (length, rest.Left),
        ];
        Reach.Place place = new(new(wrists),
            new((0, rest.Fingers), (start, new(-0.12f, 0.8f, 0.6f)), (length - 0.35f, new(-0.12f, 0.8f, 0.6f)), (length, rest.Fingers)),
            new((0, Down + new Vector3(-0.2f, 0, 0)), (start, new(-1, 0, 0.08f)), (length - 0.35f, new(-1, 0, 0.08f)), (length, Down + new Vector3(-0.2f, 0, 0))));

        var movement = new Movement("clap", length)
            .Turn(Joint.Chest, (0, Vector3.Zero), (start, new(-0.05f, 0, 0)), (length - 0.3f, new(-0.05f, 0, 0)), (length, Vector3.Zero))
            .Turn(Joint.Head, (0, Vector3.Zero), (start, new(-0.04f, 0.03f, 0.07f)), (start + 2.5f * beat, new(0.03f, 0, -0.05f)), (length - 0.3f, new(-0.03f, 0, 0.05f)), (length, Vector3.Zero))
            .TurnFingers(Joint.LeftFingers, -0.1f, -0.25f).TurnFingers(Joint.RightFingers, -0.1f, -0.25f)
            .Show(Joint.Deck, to: -1).Show(Joint.Card, to: -1);
        new Reach(skeleton, 1).AddTo(movement, place);
        return new Reach(skeleton, -1).AddTo(movement, place);
    }

    /// <summary>Bends the fingers towards the palm, at the knuckles and in their middle.</summary>
    static Movement TurnFingers(this Movement movement, Joint knuckles, float atKnuckles, float inMiddle) =>
        movement.Turn(knuckles, (0, new(atKnuckles, 0, 0))).Turn(knuckles + 1, (0, new(inMiddle, 0, 0)));
}
