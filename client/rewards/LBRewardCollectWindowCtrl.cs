using Quillmoor.Art;
using Quillmoor.Competitions;
using Quillmoor.Competitions.Boards;

namespace Quillmoor.Rewards;

/// <summary>
/// A place on a leaderboard and its prize, where the player can tell others of it. Elsewhere the list of rewards gives it to him
/// at once.
/// </summary>
public sealed class LBRewardCollectWindowCtrl : ContestRewardWindowCtrl
{
    protected override string FeedType => FeedTypes.LeaderboardRewards;

    protected override string? ShareText => LocalizationHandler.GetLanguage("DYNAMIC_LINK_LB_REWARD");

    protected override ContestResult Read(JsonObject note)
    {
        var board = BoardName.Read(note.Text("lbid", ""));
        var title = $"{board.Category} {Term("leaderboard/leaderboard_reward_text")}";
        var details = $"{board.Region}, {board.Stat}, {board.Period}";
        return new(title, Term("common/rank_txt").Trim(), note.Long("rnk", 0), details, Symbol.Quill);
    }
}
