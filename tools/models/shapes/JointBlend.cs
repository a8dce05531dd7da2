namespace Quillmoor.Tools.Models.Shapes;

/// <summary>The joints that a point follows, at most four, and how much it follows each.</summary>
readonly struct JointBlend
{
    const int Most = 4;

    public JointBlend(params ReadOnlySpan<(Joint Joint, float Share)> shares)
    {
        (Joint Joint, float Share)[] strongest = [.. shares.ToArray().Where(part => part.Share > 0.004f).OrderByDescending(part => part.Share).Take(Most)];
        var sum = strongest.Sum(part => part.Share);
        Shares = [.. strongest.Select(part => (part.Joint, part.Share / sum))];
    }

    /// <summary>The strongest comes first; together they make 1.</summary>
    public IReadOnlyList<(Joint Joint, float Share)> Shares { get; }

    public static implicit operator JointBlend(Joint joint) => new((joint, 1));

    public static JointBlend Between(Joint first, Joint second, float shareOfSecond) => new((first, 1 - shareOfSecond), (second, shareOfSecond));
}
