using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Head;

/// <summary>Where the hair starts: degrees from the front to the back, and degrees above the middle of the head.</summary>
readonly struct Hairline((float Angle, float Height)[] parts)
{
    public float StartAt(float left)
    {
        var angle = MathF.Abs(left);
        var next = Math.Max(Array.FindIndex(parts, part => part.Angle >= angle), 1);
        var (start, end) = (parts[next - 1], parts[next]);
        return float.Lerp(start.Height, end.Height, Ramp.Between(start.Angle, end.Angle, angle));
    }
}
