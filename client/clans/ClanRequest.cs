/*
 * Answers one user's request to join the player's club. Describe builds the line of facts about
 * the applicant, SendAsync sends the decision, and _ReadAnswer turns the reply into an outcome
 * text or shows an error. Accepting can take two calls, with a question to the player between them
 * when the server reports the applicant's chips.
 */
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Clans;

/// <summary>Somebody who would like to join the player's club.</summary>
public sealed class ClanRequest(string userId, long sentAt) : Request(userId, sentAt)
{
    /// <summary>
    /// Without a club the comparison yields null == true, which is false, so the text is the one
    /// for a request that is gone.
    /// </summary>
    protected override string Outcome => Term(User.instance.info.clan?.members.isMember(UserId) == true
        ? "clubs/request_accepted"
        : "clubs/request_gone");

    string _Name => RichText.Escape(UserStore.instance.GetUser(UserId)?.info.name);

    public override string Describe(UserBase user)
    {
        // A fact that doesn't apply is an empty string, which the filter below drops, so no
        // separator is left dangling.
        string[] facts =
        [
            TournamentTexts.LeagueName(user.info.tournamentLeagueItemConf),
            user.stats.cash > 0 ? Term("buddy/chips_buddy", ("0", Util.FormatNumber(user.stats.cash))) : "",
            Util.TimeAgo(SentAt),
        ];
        return string.Join(" · ", facts.Where(fact => fact != ""));
    }

    protected override async Task<string?> SendAsync(bool isWelcome)
    {
        var reply = await IO.Call(isWelcome ? "claninvite/accept_invite" : "claninvite/reject_invite", new() { ["ouid"] = UserId });
        if (isWelcome && reply.Error == "c_rqa" && reply.json.Long("ou_c") is { } chips)
        {
            // Declining ends here with null and no second call, so there is no outcome text.
            if (!await _IsWelcomeWith(chips)) return null;
            // The same call again, now with frqa set, which is sent once the player has agreed to
            // the low chips.
            reply = await IO.Call("claninvite/accept_invite", new() { ["ouid"] = UserId, ["frqa"] = "1" });
        }
        return _ReadAnswer(reply, isWelcome);
    }

    static string? _ReadAnswer(IOResponse reply, bool isWelcome)
    {
        if (reply.IsDone) return Term(isWelcome ? "clubs/request_accepted" : "clubs/request_rejected");
        switch (reply.Error)
        {
            // An applicant who is already a member counts as accepted, even when the player has
            // just rejected him.
            case "mbexists": return Term("clubs/request_accepted");
            case "cloucle": return Term("clubs/request_too_late");
            case "clinnf": return Term("clubs/request_gone");
            default:
                IOErrors.ShowError(reply);
                return null;
        }
    }

    /// <summary>He has fewer chips than the club asks for.</summary>
    Task<bool> _IsWelcomeWith(long chips)
    {
        var required = User.instance.info.clan?.info.requiredChips ?? 0;
        var question = Term("clubs/user_low_chips",
            ("user", _Name), ("userChips", Util.FormatNumber(chips)), ("requiredChips", Util.FormatNumber(required)));
        return UIController.Confirm(Term("common/confirm"), question, Term("common/accept_btn_text"));
    }
}
