/*
 * Turns a buddy request from JSON into a Request that tells how long ago it was sent and passes
 * the player's answer to BuddyList.AnswerAsync.
 */
namespace Quillmoor.Social.Buddies;

/// <summary>Somebody who would like to be a buddy.</summary>
public sealed class BuddyRequest(UserBase user, long sentAt) : Request(user.userId, sentAt)
{
    /// <summary>
    /// Goes by present membership, not by a stored answer: a member reads as a buddy, anybody else
    /// as a deleted invitation.
    /// </summary>
    protected override string Outcome => _Describe(User.instance.mobs.IsMobMember(UserId));

    /// <summary>Null when the player isn't known here.</summary>
    public static BuddyRequest? Read(JsonObject request) =>
        UserStore.instance.GetUser(request.Text("uid", "")) is { } user ? new(user, request.Long("t", 0)) : null;

    public override string Describe(UserBase user) => Util.TimeAgo(SentAt);

    /// <summary>
    /// Null when AnswerAsync returns false, so there is no outcome text without an accepted answer.
    /// </summary>
    protected override async Task<string?> SendAsync(bool isWelcome) =>
        await BuddyList.AnswerAsync(user, isWelcome) ? _Describe(isWelcome) : null;

    static string _Describe(bool isBuddy) => Term(isBuddy ? "buddy/now_buddies" : "buddy/invite_deleted");
}
