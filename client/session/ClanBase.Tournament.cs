/*
 * Keeps the standing of a club and of its members in one tournament, filled from partial server
 * data. The club's own numbers sit in the inherited fields, those of the members in a dictionary
 * by user id. Info passes each update to TournamentStats, which starts from zero when the
 * tournament id changes.
 */
namespace Quillmoor.Session;

partial class ClanBase
{
    /// <summary>Where somebody stands in a tournament.</summary>
    public class TournamentStatsBase
    {
        public long points;
        /// <summary>
        /// UpdateData doesn't read it: it comes from UpdatePosition and returns to 0 in ResetStats.
        /// </summary>
        public int rank;
        public long winCount_SitNGo, winCount_Classic, winCount_Showdown;

        public virtual void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            // A missing key keeps the old value: with 500 points, data holding only a win count
            // leaves 500.
            points = data.Long("cl_trnmp", points);
            winCount_SitNGo = data.Long("cl_trnmwc_sng", winCount_SitNGo);
            winCount_Classic = data.Long("cl_trnmwc_clc", winCount_Classic);
            winCount_Showdown = data.Long("cl_trnmwc_shdw", winCount_Showdown);
        }

        public void UpdatePosition(int position) => rank = position;

        public void ResetStats() => (points, rank, winCount_SitNGo, winCount_Classic, winCount_Showdown) = (0, 0, 0, 0, 0);
    }

    /// <summary>Where a club stands in its latest tournament, and what each member has done for it.</summary>
    public sealed class TournamentStats : TournamentStatsBase
    {
        public string tournamentId = "";

        public Dictionary<string, TournamentStatsBase> memberStats { get; } = [];

        public override void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            if (data.Text("trnmid") is { } id && id != tournamentId)
            {
                // Must precede base.UpdateData, or keys missing from the new data would keep the
                // last tournament's numbers.
                ResetStats();
                memberStats.Clear();
                tournamentId = id;
            }
            base.UpdateData(data);
            foreach (var (userId, standing) in data["m"] as JsonObject ?? [])
            {
                // Members who aren't named keep their standing; one whose entry is no object still
                // gets a record of zeros.
                if (!memberStats.TryGetValue(userId, out var member)) memberStats.Add(userId, member = new());
                member.UpdateData(standing as JsonObject);
            }
        }

        public TournamentStatsBase? GetMemberTourntStats(string userId) => memberStats.GetValueOrDefault(userId);

        public bool isParticipated(string userId) => memberStats.ContainsKey(userId);
    }
}
