namespace Quillmoor.Session;

/// <summary>The player who is signed in.</summary>
public sealed partial class User
{
    public static User instance { get; set; } = new();
}
