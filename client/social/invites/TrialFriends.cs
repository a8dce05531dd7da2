/*
 * Plays a social network and a store with made-up, numbered friends, so that the invitation
 * windows can run without a real service. ComeIfWanted puts an instance into PlatformServices;
 * from there the network side answers through Get with the same JSON shapes that FBInviteHandler
 * reads, and the store side through Load. Invitations of both kinds end up in _sent.
 */
namespace Quillmoor.Social.Invites;

/// <summary>
/// Friends to try the game with, at a social network or at the desktop's store. Nobody is really there: invitations to them are only
/// counted.
/// </summary>
/// <param name="count">How many they are.</param>
public sealed class TrialFriends(int count) : ISocialNetwork, IStoreFriends
{
    const int PageSize = 50;
    static readonly string[] _names = ["Ada", "Bela", "Cleo", "Davi", "Elif", "Finn", "Gita", "Hugo", "Iris", "Juno"];

    readonly List<IReadOnlyCollection<string>> _sent = [];
    /// <summary>
    /// Starts as false, so the first look at the permissions says "declined" and
    /// FBInviteHandler.EnsurePermission has to go through AskFor, which sets it.
    /// </summary>
    bool _isTrusted;

    public bool IsAvailable => true;

    /// <summary>After so many invitations the player has had enough.</summary>
    public int MostInvitations { get; init; } = int.MaxValue;

    /// <summary>Who was invited, each time.</summary>
    public IReadOnlyList<IReadOnlyCollection<string>> Sent => _sent;

    /// <summary>The setting "friends" asks for them: "network" or "store".</summary>
    public static void ComeIfWanted()
    {
        switch (DeploymentSettings.Get("friends"))
        {
            // Only fills an empty place: a service that is already there is kept.
            case "network": PlatformServices.SocialNetwork ??= new TrialFriends(120); break;
            case "store": PlatformServices.StoreFriends ??= new TrialFriends(30); break;
        }
    }

    /// <summary>
    /// Calls back before it returns, so whoever waits for the account has it at once.
    /// </summary>
    public void SignIn(Action<SignInAccount?> callback) => callback(new(new JsonObject { ["id"] = "trial" }, "trial"));

    public void Cancel() { }

    public void SignOut() { }

    public Task<JsonObject?> Get(string address) => Task.FromResult<JsonObject?>(address switch
    {
        "/me/permissions" => _Permissions(),
        _ when address.StartsWith("/me/invitable_friends", StringComparison.Ordinal) => _Page(address),
        _ => [],
    });

    public Task Delete(string address) => Task.CompletedTask;

    public Task AskFor(string permission)
    {
        _isTrusted = true;
        return Task.CompletedTask;
    }

    public Task<bool> Invite(string title, string message, IReadOnlyCollection<string> friends, string data)
    {
        // Counts calls, not friends: with MostInvitations at 1, a first batch of 50 is accepted
        // and the second batch is refused. The store's Invite does not look at this limit.
        if (_sent.Count == MostInvitations) return Task.FromResult(false);
        _sent.Add(friends);
        return Task.FromResult(true);
    }

    public Task<bool> Share(string title, string text, string link) => Task.FromResult(true);

    public Task<IReadOnlyList<OutsideFriend>?> Load()
    {
        var friends = Enumerable.Range(0, count).Select(friend => new OutsideFriend($"{friend}", _NameOf(friend), ""));
        return Task.FromResult<IReadOnlyList<OutsideFriend>?>([.. friends]);
    }

    public Task Invite(string message, IReadOnlyCollection<string> friends)
    {
        _sent.Add(friends);
        return Task.CompletedTask;
    }

    /// <summary>
    /// The number grows after each round through the ten names, which keeps them distinct: friend 0
    /// is "Ada 1", friend 12 is "Cleo 2".
    /// </summary>
    static string _NameOf(int friend) => $"{_names[friend % _names.Length]} {friend / _names.Length + 1}";

    JsonObject _Permissions()
    {
        var friends = new JsonObject { ["permission"] = "user_friends", ["status"] = _isTrusted ? "granted" : "declined" };
        return new() { ["data"] = new JsonArray(friends) };
    }

    /// <summary>From the friend on that the address names.</summary>
    JsonObject _Page(string address)
    {
        // The first address has no "after=", so ElementAtOrDefault gives null, parsing fails and
        // the page starts at 0.
        var start = int.TryParse(address.Split("after=").ElementAtOrDefault(1), out var next) ? next : 0;
        // The last page is cut to what is left: 120 friends come as 50, 50 and 20, starting at 0,
        // 50 and 100.
        var friends = Enumerable.Range(start, Math.Min(PageSize, count - start))
            .Select(friend => (JsonNode)new JsonObject { ["id"] = $"{friend}", ["name"] = _NameOf(friend) });
        var page = new JsonObject { ["data"] = new JsonArray([.. friends]) };
        // Without "paging" the reader takes the page as the last one. The address given here
        // begins like the first, so Get leads it back to this method; at 100 of 120 friends, 150
        // is past the end and none is added.
        if (start + PageSize < count)
            page["paging"] = new JsonObject { ["next"] = $"/me/invitable_friends?limit={PageSize}&after={start + PageSize}" };
        return page;
    }
}
