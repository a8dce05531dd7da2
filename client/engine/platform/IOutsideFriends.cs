namespace Quillmoor.Engine.Platform;

/// <summary>Somebody whom the player knows outside the game.</summary>
/// <param name="Id">Names him to the service; nobody else knows it.</param>
/// <param name="Name">What he is called there.</param>
/// <param name="Picture">The address of his picture, or "".</param>
public sealed record OutsideFriend(string Id, string Name, string Picture);

/// <summary>A social network. It answers in JSON of its own.</summary>
public interface ISocialNetwork : ISignInService
{
    /// <summary>Asks for what lies at an address, such as "/me/permissions"; null when the player has stopped it.</summary>
    Task<JsonObject?> Get(string address);

    Task Delete(string address);

    /// <summary>Asks the player to let the game see more of him there.</summary>
    Task AskFor(string permission);

    /// <summary>Invites friends into the game. Without any the player picks them himself.</summary>
    /// <param name="title">The title of the invitation.</param>
    /// <param name="message">What it says.</param>
    /// <param name="friends">Their ids.</param>
    /// <param name="data">Comes along with whoever follows it.</param>
    /// <returns>False when nothing was sent.</returns>
    Task<bool> Invite(string title, string message, IReadOnlyCollection<string> friends, string data);

    /// <returns>False when the player has thought better of it.</returns>
    Task<bool> Share(string title, string text, string link);
}

/// <summary>The friends whom the player has at the desktop's store.</summary>
public interface IStoreFriends
{
    /// <summary>Null when the store doesn't answer.</summary>
    Task<IReadOnlyList<OutsideFriend>?> Load();

    Task Invite(string message, IReadOnlyCollection<string> friends);
}
