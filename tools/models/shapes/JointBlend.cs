using System.Numerics;

namespace Quillmoor.Tools.Models.Shapes;

/// <summary>The joints that a point follows, at most four, and how much it follows each.</summary>
readonly struct JointBlend
{
    const int Most = 4;

    public JointBlend(params ReadOnlySpan<(Joint Joint, float Share)> shares)
    {
        (Joint Joint, float Share)[] strongest = [.. shares.ToArray()
            .Where(part => part.Share > 0.004f)
            .OrderByDescending(part => part.Share)
            .Take(Most)];
        var sum = strongest.Sum(part => part.Share);
        Shares = [.. strongest.Select(part => (part.Joint, part.Share / sum))];
    }

    /// <summary>The strongest comes first; together they make 1.</summary>
    public IReadOnlyList<(Joint Joint, float Share)> Shares { get; }

    /// <summary>The numbers of the joints, and 0 where there is none.</summary>
    public Vector4 Numbers => _Four(part => (int)part.Joint);

    /// <summary>How much each of them counts.</summary>
    public Vector4 Weights => _Four(part => part.Share);

    public static implicit operator JointBlend(Joint joint) => new((joint, 1));

    public static JointBlend Between(Joint first, Joint second, float shareOfSecond) =>
        new((first, 1 - shareOfSecond), (second, shareOfSecond));

    Vector4 _Four(Func<(Joint Joint, float Share), float> read)
    {
        var numbers = new float[Most];
        for (var i = 0; i < Shares.Count; i++) numbers[i] = read(Shares[i]);
        return new(numbers);
    }
}
