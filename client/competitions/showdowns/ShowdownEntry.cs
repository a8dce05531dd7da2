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
        var isFull = info.maximumPlayerLimit <= info.playerPaticipatedCount;
        var isPlaying = member is { roomId.Length: > 0 };
        return info.status switch
        {
            "" => member is null ? new(EntryWay.SignUp, "show_down/remind_me") : _None("show_down/already_signed"),
            "a" or "r" when isPlaying => _None("show_down/playing_showdown"),
            "a" when info.GetJoinTimeLimit() <= 0 => _None("show_down/join_time_complete"),
            "r" when info.GetReJoinTimeLimit() <= 0 => _None("show_down/join_time_complete"),
            "r" when info.rejoinCount <= (member?.rejoinCount ?? 0) => _None("show_down/rejoin_limit_over"),
            "a" when isFull => _None("show_down/join_limit_over"),
            "r" when isFull && member?.HasJoined != true => _None("show_down/join_limit_over"),
            "a" => new(EntryWay.Join, "show_down/join_text"),
            "r" => member?.HasJoined == true ? new(EntryWay.Rejoin, "show_down/rejoin_text") : new(EntryWay.Join, "show_down/join_text"),
            _ => _None(null),
        };
    }

    static ShowdownEntry _None(string? term) => new(EntryWay.None, term);
}
