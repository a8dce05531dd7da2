namespace Quillmoor.Tools.Models.Head;

/// <summary>What sets one face apart from another. 1 is usual; lengths are in metres.</summary>
sealed record Features
{
    public float Jaw { get; init; } = 1;
    public float Chin { get; init; } = 1;
    public float Cheeks { get; init; } = 1;

    public float NoseWidth { get; init; } = 1;
    public float NoseLength { get; init; } = 1;

    /// <summary>How far the bone above the eyes stands out.</summary>
    public float Forehead { get; init; } = 1;

    public float Eyes { get; init; } = 1;

    /// <summary>How far the outer corners of the eyes are raised, in radians.</summary>
    public float EyeTilt { get; init; } = 0.06f;

    /// <summary>How far the upper lids are open, in radians above the middle.</summary>
    public float LidHeight { get; init; } = 0.62f;

    public float Brows { get; init; } = 1;

    /// <summary>How high the brows arch.</summary>
    public float BrowArch { get; init; } = 0.006f;

    public float MouthWidth { get; init; } = 0.031f;
    public float Lips { get; init; } = 1;

    /// <summary>Lines beside the mouth and below the eyes that come with the years.</summary>
    public float Age { get; init; }
}
