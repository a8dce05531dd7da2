/*
 * Turns a reward note of the weekly tournament into the result that the reward window shows, for
 * either the division or the world. Read takes rank, points and wins from the note; for a division
 * it adds the bonus multiplier and the move between leagues. OnCollected then takes the reward out
 * of those still waiting on the user.
 */
using Quillmoor.Art;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>How the week has ended for the player, in his division or in the world.</summary>
public sealed class TournamentRewardWindowCtrl : ContestRewardWindowCtrl
{
    public static TournamentRewardWindowCtrl? instance => Shown<TournamentRewardWindowCtrl>();

    protected override string FeedType => FeedTypes.TournamentRewards;

    protected override string? ShareText => LocalizationHandler.GetLanguage("DYNAMIC_LINK_TRNM_REWARD");

    protected override ContestResult Read(JsonObject note)
    {
        var (rank, points) = (note.Long("rnk", 0), TournamentTexts.Points(note.Long("trnmp", 0)));
        // Only "trnmdvrw" is read as a division reward; a note with any other type, or with none,
        // is shown as a world result.
        var isWorld = note.Text("t") != "trnmdvrw";
        var wins = isWorld ? "trnmwc" : "wc";
        // A note without the wins key leaves the details empty instead of listing zeros.
        var details = note.ContainsKey(wins)
            ? TournamentTexts.Wins(
                note.Long(wins, 0), note.Long(wins + "_clc", 0), note.Long(wins + "_sng", 0), note.Long(wins + "_shdw", 0))
            : "";
        if (isWorld) return new(Term("tournament/trnmt_reward"), Term("common/world_rnk"), rank, points, Symbol.Moon) { Details = details };
        var type = note.Int("trnm_iid", 0) is > 0 and var id ? Items.instance.GetItem(id) : null;
        // The multiplier goes on a line of its own under the wins. If there are none, Trim removes
        // the leading line break.
        if (TournamentBonus.TimesOf(type) is > 1 and var times) details = $"{details}\n{Term("common/reward_text")} × {times:0.#}".Trim();
        var (before, after) = (note.Int("trnmlg", 0), note.Int("trnmlgn", 0));
        var league = Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{after}");
        // From league 3 to 4 is a promotion, from 4 to 3 a demotion. Equal numbers, also when both
        // are missing and read as 0, count as retained.
        var way = Term(after > before ? "common/promoted_to" : after < before ? "common/demoted_to" : "common/retained");
        var headline = $"{way} {TournamentTexts.LeagueName(league)}";
        var division = new TournamentDivisionBase();
        division.UpdateData(note);
        var place = $"{RichText.Strip(division.GetDivisionName())} · {Term("common/rank_txt").Trim()}";
        // Leagues count from 0 in the note but from 1 on the emblem, so league 3 is passed as 4.
        return new(headline, place, rank, points, Symbol.Moon, after + 1) { Details = details };
    }

    /// <summary>It isn't offered again in the lobby.</summary>
    protected override void OnCollected(JsonObject feedData)
    {
        var (waiting, kind) = (User.instance.tournamentRewards, feedData["n"].Text("t", ""));
        // One reward waits per kind, so the key is compared first: another reward that has taken
        // the same place stays.
        if (waiting[kind].Text("k") == feedData.Text("k")) waiting.Remove(kind);
    }
}
