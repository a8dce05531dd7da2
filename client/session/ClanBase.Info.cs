using System.Globalization;

namespace Quillmoor.Session;

partial class ClanBase
{
    /// <summary>What a club is called, how it looks and whom it takes.</summary>
    public sealed class Info
    {
        public const long OnRequest = 0, Open = 1, Closed = 2;

        /// <summary>A disbanded club's name ends in a mark that makes room for others of that name.</summary>
        const int LengthOfMark = 11;

        string _nameOrg = "";

        /// <summary>The name as it is shown.</summary>
        public string name => isDisbanded && _nameOrg.Length > LengthOfMark ? _nameOrg[..^LengthOfMark] : _nameOrg;

        public string nameWithFlag => $"{CountryFlag} {name}".TrimStart();

        public string? thumbUrl, frameUrl;
        public string avatarHash = "", frameHash = "";
        /// <summary>As it is stored; <see cref="Util.DecodeEncodedNonAsciiCharacters"/> makes it readable.</summary>
        public string tagLine = "";
        /// <summary>The set and number of a tag line that everybody reads in his own language; "" for free words.</summary>
        public string tagLineCode = "";
        public bool isDisbanded;
        public long timeCreated, clanCode;
        public string countryCode = "none";
        public int requiredLeague;
        public Items.ItemConf? requiredLeagueConf;
        /// <summary>0 on request, 1 open, 2 closed.</summary>
        public long recruitMode;
        public long requiredChips;
        /// <summary>The best results of each kind of tournament.</summary>
        public JsonObject? tournamentStats;
        public JsonObject? latestTournamentReward;

        public TournamentStats latestTournamentStats { get; } = new();

        /// <summary>The country's flag as text, or "".</summary>
        public string CountryFlag => countryCode is "" or "none" ? "" : Util.GetCountryFlagEmojiFromCode(countryCode);

        /// <summary>The club's own picture, or the one of all that have none.</summary>
        public string? Picture => thumbUrl ?? Items.instance.GetGroupItem("CLAN_AVATAR", "DEFAULT")?.info.thumbUrl;

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            if (data.ContainsKey("n") || data.ContainsKey("cc")) _UpdateNameAndCountryCode(data);
            if (data.Text("avh") is { } avatar) (avatarHash, thumbUrl) = (avatar, Util.GetThumbUrlFromAvatarHash(avatar));
            if (data.Text("avf") is { } frame) (frameHash, frameUrl) = (frame, Util.GetFrameUrlFromAvatarFrameHash(frame));
            if (data.Text("tg") is { } line) (tagLine, tagLineCode) = (line, data.Text("tgln", ""));
            if (data.Text("st") is { } state) isDisbanded = state == "db";
            timeCreated = data.Long("tc", timeCreated);
            clanCode = data.Long("clcd", clanCode);
            latestTournamentReward = data["_ltrnmclrw"] as JsonObject ?? latestTournamentReward;
            latestTournamentStats.UpdateData(data["trnmstats"] as JsonObject);
            tournamentStats = data["trnmst"] as JsonObject ?? tournamentStats;
            requiredChips = data.Long("c_rq", requiredChips);
            requiredLeague = data.Int("lg_rq", requiredLeague);
            var mode = data.Text("rm");
            if (long.TryParse(mode, NumberStyles.Integer, CultureInfo.InvariantCulture, out var known)) recruitMode = known;
            requiredLeagueConf = Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{requiredLeague}");
        }

        public string GetClanRecruitMode() =>
            Util.GetClanRecruitModeText(recruitMode is Open or Closed ? recruitMode : OnRequest).ToLowerInvariant();

        public JsonObject? GetLatetTournamentClanReward(string tournamentId) => _RewardOf(tournamentId)?["cl_dbup"] as JsonObject;

        /// <summary>The club's place in that tournament; -1 when nobody has told it.</summary>
        public int GetLatetTournamentClanRank(string tournamentId) => _RewardOf(tournamentId)?.Int("rnk", -1) ?? -1;

        public JsonObject? GetLatestTournamentClanMemberReward(string tournamentId, string userId) =>
            (_RewardOf(tournamentId)?["members"] as JsonArray ?? [])
                .OfType<JsonObject>()
                .Where(member => member.Text("uid") == userId)
                .Select(member => member["dbup"])
                .OfType<JsonObject>()
                .FirstOrDefault();

        JsonObject? _RewardOf(string tournamentId) =>
            latestTournamentReward.Text("trnmid") == tournamentId ? latestTournamentReward : null;

        void _UpdateNameAndCountryCode(JsonObject data)
        {
            _nameOrg = data.Text("n", _nameOrg);
            countryCode = data.Text("cc", countryCode);
        }
    }

    /// <summary>How far a club has come.</summary>
    public sealed class Stats
    {
        public long xp, level, fightsWon, fightsLost, memberCount, tournamentBestPoint;
        /// <summary>The best place in the world; 0 for none.</summary>
        public long tournamentBestRank;
        public long tournamentRankOne, tournamentRankTwo, tournamentRankThree, tournamentRankTopTen, tournamentRankTopHundred;

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            xp = data.Long("clxp", xp);
            level = data.Long("cllv", level);
            fightsWon = data.Long("clfw", fightsWon);
            fightsLost = data.Long("clfl", fightsLost);
            memberCount = data.Long("clmbc", memberCount);
            tournamentBestPoint = data.Long("trnmpb", tournamentBestPoint);
            tournamentBestRank = data.Long("trnmbr", tournamentBestRank);
            tournamentRankOne = data.Long("trnm_rnk_1", tournamentRankOne);
            tournamentRankTwo = data.Long("trnm_rnk_2", tournamentRankTwo);
            tournamentRankThree = data.Long("trnm_rnk_3", tournamentRankThree);
            tournamentRankTopTen = data.Long("trnm_rnk_10", tournamentRankTopTen);
            tournamentRankTopHundred = data.Long("trnm_rnk_100", tournamentRankTopHundred);
        }
    }
}
