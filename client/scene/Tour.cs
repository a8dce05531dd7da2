namespace Quillmoor.Scene;

/// <summary>Whether the player is being shown around. Whoever else wants something of him waits until that is over.</summary>
public static class Tour
{
    public static Change Changed { get; } = new();

    public static bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Changed.Tell();
        }
    }
}
