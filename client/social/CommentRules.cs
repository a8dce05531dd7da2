namespace Quillmoor.Social;

/// <summary>Where a comment is read, and by whom.</summary>
public sealed record CommentPlace(string FeedType, string FeedId, string Viewer)
{
    public string DevWall { get; init; } = "0";

    public string WorldChat { get; init; } = "0";

    public string ClubHangout { get; init; } = "";

    public string? ViewersClan { get; init; }

    public bool IsClanAdmin { get; init; }

    /// <summary>A comment that so many have reported is hidden from all.</summary>
    public int MostReports { get; init; }

    /// <summary>The code by which others find the viewer.</summary>
    public long ViewersCode { get; init; }

    public bool IsWall => FeedType == FeedTypes.ProfileComments;

    public bool IsOwnWall => IsWall && FeedId == Viewer;

    /// <summary>A wall that belongs to no player.</summary>
    public bool IsOpenWall => IsWall && (FeedId == DevWall || FeedId == WorldChat || FeedId == ClubHangout);

    public bool IsClanFeed => FeedType is FeedTypes.ClanComments or FeedTypes.ClanMessages;

    public bool IsInClan => IsClanFeed && FeedId == ViewersClan;

    /// <summary>The place as the signed-in player sees it.</summary>
    public static CommentPlace Of(string feedType, string feedId) => new(feedType, feedId, User.instance.userId)
    {
        DevWall = Items.instance.GetGameConfig("DEV_WALL_UID", "0") ?? "0",
        WorldChat = Items.instance.GetGameConfig("SHOUTBOX_UID", "0") ?? "0",
        ClubHangout = Items.instance.GetGameConfig("CLANSHOUTUID", "") ?? "",
        ViewersClan = User.instance.info.clanId,
        IsClanAdmin = User.instance.info.clan?.members.isAdmin(User.instance.userId) == true,
        MostReports = Items.instance.GetGameConfig("FRMC", 0),
        ViewersCode = User.instance.info.mobCode,
    };
}

/// <summary>What a comment shows in place of its words.</summary>
public enum CommentVeil { None, AuthorGone, AuthorBlocked, ReportedHere, ReportedByClub, ReportedByMany, ReportedByViewer }

[Flags]
public enum CommentActions
{
    None = 0,
    Pin = 1,
    Unpin = 2,
    Delete = 4,
    AddBuddy = 8,
    VisitClub = 16,
    Report = 32,
    View = 64,
    Block = 128,
}

/// <summary>How a comment is shown, and what can be done with it.</summary>
public readonly record struct CommentState(bool IsShown, CommentVeil Veil, CommentActions Actions);

public static class CommentRules
{
    const CommentActions ForGone = CommentActions.Delete;

    /// <param name="entry">The comment.</param>
    /// <param name="text">Its words as they can be read.</param>
    /// <param name="place">Where it is read.</param>
    /// <param name="isAuthorGone">The author has deleted his account.</param>
    /// <param name="isAuthorBlocked">The viewer has blocked him.</param>
    /// <param name="authorsCode">The code by which others find the author.</param>
    public static CommentState Of(FeedEntry entry, string text, CommentPlace place,
        bool isAuthorGone = false, bool isAuthorBlocked = false, long authorsCode = 0)
    {
        var isOwn = entry.Author == place.Viewer;
        if (entry.IsForAuthorOnly && !isOwn) return default;
        var veil = isAuthorGone ? CommentVeil.AuthorGone : isAuthorBlocked ? CommentVeil.AuthorBlocked : CommentVeil.None;
        var (buddyCode, clubCode) = veil == CommentVeil.None
            ? (Util.GetMobCodeFromMessage(text), Util.GetClanCodeFromMessage(text))
            : (-1, -1);
        var actions = CommentActions.None;
        if (_CanReport(place, isOwn)) actions |= CommentActions.Report;
        if (place.IsOwnWall && buddyCode < 0 && clubCode < 0) actions |= CommentActions.Pin;
        if (isOwn || place.IsOwnWall || place.IsInClan && place.IsClanAdmin) actions |= CommentActions.Delete;
        var isAuthorsCode = buddyCode >= 0 && buddyCode != place.ViewersCode && buddyCode == authorsCode;
        if (place.IsOwnWall && isAuthorsCode) actions |= CommentActions.AddBuddy;
        else if (place.IsOwnWall && clubCode >= 0) actions |= CommentActions.VisitClub;
        if (entry.Reporters is { } reporters) (veil, actions) = _Reported(reporters, place, veil, actions);
        if (entry.IsOpened && actions.HasFlag(CommentActions.View))
        {
            (veil, actions) = (CommentVeil.None, actions & ~CommentActions.View);
            if (_CanReport(place, isOwn) && !entry.Reporters!.Contains(place.Viewer)) actions |= CommentActions.Report;
        }
        if (entry.IsPinned)
        {
            actions &= ~CommentActions.Pin;
            if (place.IsOwnWall) actions |= CommentActions.Unpin;
        }
        return new(true, veil, isAuthorGone ? actions & ForGone : actions);
    }

    static bool _CanReport(CommentPlace place, bool isOwn)
    {
        if (isOwn) return false;
        if (place.IsWall) return place.FeedId != place.DevWall && (place.IsOpenWall || place.IsOwnWall);
        return !place.IsClanFeed || place.IsInClan;
    }

    /// <summary>The later rule covers the earlier one.</summary>
    static (CommentVeil, CommentActions) _Reported(
        IReadOnlyList<string> reporters, CommentPlace place, CommentVeil veil, CommentActions actions)
    {
        if (place.IsWall && !place.IsOpenWall && !place.IsOwnWall) veil = CommentVeil.ReportedHere;
        if (place.IsClanFeed && !place.IsInClan) veil = CommentVeil.ReportedByClub;
        if (reporters.Count >= place.MostReports)
        {
            veil = CommentVeil.ReportedByMany;
            if (!place.IsClanFeed || place.IsInClan) actions = actions & ~CommentActions.Report | CommentActions.View;
        }
        if (reporters.Contains(place.Viewer))
        {
            veil = CommentVeil.ReportedByViewer;
            actions = actions & ~(CommentActions.Report | CommentActions.Pin) | CommentActions.View;
        }
        return (veil, actions);
    }
}
