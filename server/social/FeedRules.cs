using Quillmoor.Server.Clans;

namespace Quillmoor.Server.Social;

/// <summary>Who may read a feed, and who may write there.</summary>
static class FeedRules
{
    public const string Walls = "profile_comments", TableChats = "player_chat", Feedback = "feedback_window",
        World = "misc_events", WorldEvents = "global_events", WorldReplays = "global_replays",
        Careers = "profile_events", Replays = "user_game_replays", Gifts = "mob_gifts",
        TournamentRewards = "tournament_rewards", ShowdownRewards = "showdown_rewards", BoardRewards = "leaderboard_rewards",
        ClanRewards = "clan_rewards", BadgeRewards = "quest_rewards",
        ShowdownEvents = "showdown_events", ShowdownTalk = "showdown_comments",
        ClanWalls = "clan_comments", ClanChats = "clan_messages", ClanEvents = "clan_events", ClanGames = "clan_game_events",
        ClanTournamentEvents = "tournament_clan_events", ClanTournamentTalk = "tournament_clan_comments",
        TournamentEvents = "tournament_events", TournamentTalk = "tournament_comments",
        DivisionEvents = "tournament_division_events", DivisionTalk = "tournament_division_comments";

    // what happened to a player or a club is open to all
    static readonly HashSet<string> _public =
    [
        Walls, World, Careers, "facebook_posts", ShowdownEvents, ShowdownTalk, ClanWalls, ClanEvents,
        ClanTournamentEvents, ClanTournamentTalk, TournamentEvents, TournamentTalk,
    ];

    // what waits for a player is his own, as his hands are with cards that he hasn't shown
    static readonly HashSet<string> _rewards =
        [TournamentRewards, ShowdownRewards, ClanRewards, BoardRewards, BadgeRewards, Gifts];
    static readonly HashSet<string> _own = [.. _rewards, Replays, "notifications"];

    // what a club talks about is its members'
    static readonly HashSet<string> _members = [ClanChats, ClanGames];
    static readonly HashSet<string> _divisions = [DivisionEvents, DivisionTalk];

    /// <summary>All types but the chats at the tables, whose channels belong to the rooms.</summary>
    public static IEnumerable<string> Types => [.. _public, .. _own, .. _members, .. _divisions];

    /// <summary>Tables and clubs hear voices; all other feeds are read.</summary>
    public static bool MaySpeak(string type) => type is TableChats or ClanChats or ClanWalls;

    public static bool IsReward(string type) => _rewards.Contains(type);

    public static bool MayRead(GameServer server, string user, string type, string id) => user != "" && (
        _public.Contains(type) ? id != Feedback
        : _own.Contains(type) ? id == user
        : _members.Contains(type) ? server.Clans.Of(user)?.Clan == id
        : _divisions.Contains(type) ? server.Tournaments.DivisionOf(user)?.Id == id
        : type == TableChats && _IsAtTable(server, user, id));

    /// <summary>Why a player may not write in a feed, or null if he may.</summary>
    public static string? WhyNot(GameServer server, string user, string type, string id) => type switch
    {
        TableChats => _IsAtTable(server, user, id) ? null : "normid",
        ShowdownTalk => server.Showdowns.Find(id) is not null ? null : "rdne",
        DivisionTalk => server.Tournaments.DivisionOf(user)?.Id == id ? null : "rdne",
        TournamentTalk or ClanTournamentTalk => server.Tournaments.Week.Id == id ? null : "rdne",
        Walls when id == Feedback => null,
        Walls when id == server.Catalogue.Setting("SHOUTBOX_UID") || id == server.Catalogue.Setting("DEV_WALL_UID") => null,
        Walls when id == server.Catalogue.Setting("CLANSHOUTUID") => server.Clans.Of(user) is null ? "rdne" : null,
        Walls when !server.Players.IsThere(id) => "rdne",
        Walls => IsBlocked(server, type, id, user) ? "blku" : IsBlocked(server, type, user, id) ? "blkself" : null,
        ClanWalls => server.Clans.Find(id) is not { IsOver: false } ? "cldb" : IsBlocked(server, type, id, user) ? "blku" : null,
        ClanChats => server.Clans.Of(user)?.Clan == id ? null : "rdne",
        _ => "rdne",
    };

    /// <summary>True for a wall's owner and those who run a club, who may pin and delete what others wrote there.</summary>
    public static bool IsOwner(GameServer server, string user, string type, string id) => type switch
    {
        Walls => id == user,
        ClanWalls or ClanChats => server.Clans.Of(user) is { } member && member.Clan == id && ClanRanks.IsAdmin(member.Rank),
        _ => false,
    };

    /// <summary>
    /// True for who may report others' words. One report hides them from visitors, so on a wall and in a club only those may who are
    /// at home there.
    /// </summary>
    public static bool MayReport(GameServer server, string user, string type, string id) => type switch
    {
        Walls => id == user || id == server.Catalogue.Setting("SHOUTBOX_UID") || id == server.Catalogue.Setting("CLANSHOUTUID"),
        ClanWalls or ClanChats => server.Clans.Of(user)?.Clan == id,
        _ => true,
    };

    public static bool IsBlocked(GameServer server, string type, string id, string user) =>
        server.Database.Get<long>("SELECT count(*) FROM blocked WHERE type = ?1 AND id = ?2 AND player = ?3", type, id, user) > 0;

    /// <summary>Who may not write on a wall.</summary>
    public static IEnumerable<JsonNode> Blocked(GameServer server, string type, string id) =>
        server.Database.List("SELECT player FROM blocked WHERE type = ?1 AND id = ?2", row => (JsonNode)row.GetString(0), type, id);

    static bool _IsAtTable(GameServer server, string user, string room) => server.Rooms.Find(room)?.MayEnter(user) == true;
}
