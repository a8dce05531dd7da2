using Quillmoor.Tools.Models.Head;
using Quillmoor.Tools.Models.Shapes;

namespace Quillmoor.Tools.Models.Costume;

/// <summary>What somebody wears.</summary>
/// <param name="Name">By which the game finds it in the dealer's file.</param>
sealed record Outfit(string Name)
{
    public Color Shirt { get; init; } = "#F6F2EA";
    public Color Sleeves { get; init; } = "#F6F2EA";
    public Color Cuffs { get; init; } = "#FFFFFF";
    public Color Buttons { get; init; } = ((Color)"#E7BC5A").Shining(0.8f);

    /// <summary>From the skin outwards.</summary>
    public required ICostumePart[] Parts { get; init; }

    /// <summary>What is worn on the head.</summary>
    public IHeadPart[] OnHead { get; init; } = [];
}
