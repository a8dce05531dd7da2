/*
 * Decides whether a player can sign up, join or rejoin, and which term tells it. Of reads status,
 * clock, counts and membership afresh and changes nothing, so an answer holds only for its moment
 * and callers ask again.
 */
using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

public enum EntryWay
{
    None,
    SignUp,
    Join,
    Rejoin,
}

/// <summary>What a player can do in a showdown now, and the words for it: a button's, or why there is none.</summary>
public readonly record struct ShowdownEntry(EntryWay Way, string? Term)
{
    public static ShowdownEntry Of(Showdown showdown, string userId)
    {
        var (info, member) = (showdown.ShowdownInfo, showdown.GetMemberInfo(userId));
        // Reaching the limit is enough: 100 of 100 is full.
        var isFull = info.maximumPlayerLimit <= info.playerPaticipatedCount;
        // A member sits at a table as long as he has a room id.
        var isPlaying = member is { roomId.Length: > 0 };
        // The first match wins, so a seated player is told that before any limit. When running and
        // full, only those who have joined before may rejoin.
        return info.status switch
        {
            SigningUp => member is null ? new(EntryWay.SignUp, "show_down/remind_me") : _None("show_down/already_signed"),
            Seating or Running when isPlaying => _None("show_down/playing_showdown"),
            Seating when info.GetJoinTimeLimit() <= 0 => _None("show_down/join_time_complete"),
            Running when info.GetReJoinTimeLimit() <= 0 => _None("show_down/join_time_complete"),
            Running when info.rejoinCount <= (member?.rejoinCount ?? 0) => _None("show_down/rejoin_limit_over"),
            Seating when isFull => _None("show_down/join_limit_over"),
            Running when isFull && member?.HasJoined != true => _None("show_down/join_limit_over"),
            Running when member?.HasJoined == true => new(EntryWay.Rejoin, "show_down/rejoin_text"),
            Seating or Running => new(EntryWay.Join, "show_down/join_text"),
            _ => _None(null),
        };
    }

    static ShowdownEntry _None(string? term) => new(EntryWay.None, term);
}
