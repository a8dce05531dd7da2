/*
 * Gives the feed kinds as string constants, so that callers needn't spell the keys themselves.
 * FeedPost.Of puts the type it gets unchanged into the field "type", so a constant passed to it
 * goes out exactly as written here. A changed value would no longer match what the other side
 * knows, though everything would still compile.
 */
namespace Quillmoor.Session;

/// <summary>The kinds of feeds. Server and socket know them by these keys.</summary>
public static class FeedTypes
{
    public const string MiscEvents = "misc_events";
    public const string ProfileComments = "profile_comments";
    public const string GameReplays = "user_game_replays";
    public const string PlayerChat = "player_chat";
    public const string Notifications = "notifications";
    public const string FriendReferral = "friend_referral";
    public const string MobGifts = "mob_gifts";
    /// <summary>
    /// Name and key differ here: the text to look for in requests is "quest_rewards".
    /// </summary>
    public const string AchievementRewards = "quest_rewards";
    public const string TournamentEvents = "tournament_events";
    public const string TournamentDivisionEvents = "tournament_division_events";
    public const string TournamentRewards = "tournament_rewards";
    public const string ShowdownEvents = "showdown_events";
    public const string ShowdownRewards = "showdown_rewards";
    public const string ShowdownComments = "showdown_comments";
    public const string ClanRewards = "clan_rewards";
    public const string TournamentComments = "tournament_comments";
    public const string TournamentDivisionComments = "tournament_division_comments";
    public const string FacebookPosts = "facebook_posts";
    public const string ClanComments = "clan_comments";
    public const string ClanEvents = "clan_events";
    public const string ClanGameEvents = "clan_game_events";
    public const string ClanMessages = "clan_messages";
    /// <summary>
    /// The key is singular, unlike the constant's name.
    /// </summary>
    public const string ClanGifts = "clan_gift";
    /// <summary>
    /// The key has "tournament" before "clan", the reverse of the name; the same holds for
    /// ClanTournamentEvents.
    /// </summary>
    public const string ClanTournamentComments = "tournament_clan_comments";
    public const string ClanTournamentEvents = "tournament_clan_events";
    public const string ProfileEvents = "profile_events";
    public const string LeaderboardRewards = "leaderboard_rewards";
}
