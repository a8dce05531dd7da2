namespace Quillmoor.Session;

public sealed partial class User
{
    /// <summary>Who a player is: name, face, country, and where he stands.</summary>
    public sealed partial class Info
    {
        /// <summary>The name as others see it; <see cref="nameOrg"/> is the name as he wrote it.</summary>
        public string name = "", nameOrg = "";
        public string ipAddress = "";
        public long timeJoined, timeLastActive, lastLevelUpTime;

        /// <summary>The room he sits in, empty when he sits nowhere.</summary>
        public string roomId = "";
        public string? thumbUrl, frameUrlRounded, frameUrlSquare;
        public string tagLine = "", tagLineOrg = "";
        public string avatarHash = "", avatarFrameHash = "";
        public long mobCode, lastGiftTime, blockStatus, skipTutorial, lastPurchaseTime;
        public string referralId = "";
        public int isMobilePlayer, isSteamPlayer, welcomeBackBonusStatus;
        public int dailyStreakMasteryLevel, monthlyStreakMasteryLevel;
        public int tournamentLock;
        public JsonObject? biggestWin, bestHand, casinoGames;
        public JsonObject? tournamentStats, currentTournamentStats, showdownStats;
        public JsonObject? leaderboardStats, inventoryShowcaseStats;
        public int tournamentLeague;
        public Items.ItemConf? tournamentLeagueItemConf, tournamentDivisionLeagueItemConf;
        public string? tournamentDivisionId;
        public int tournamentDivisionIndex = -1;

        /// <summary>When he was last seen, in seconds of the server clock; 0 when he is offline.</summary>
        public long onlineState;
        public string? clanId;
        public string countryCode = "", countryCodeReal = "";
        public string countryFlagEmoji = "", countryFlagAndName = "", nameWithFlag = "";
        public JsonObject? lastSitNGoReward, latestTournamentWorldReward;
        public string latestPrivateTableInviteCodeCreated = "", latestPrivateTableInviteCodeJoined = "";
        public bool deleted;
        public long videoRewardFirstCollectTime;
        public int videoRewardCollectCount;
        public long dl_HandsWonBestRank, dl_BiggestWinBestRank, ml_HandsWonBestRank, ml_BiggestWinBestRank;
        public JsonObject? leaderBoardCountryData;
        public long eraseAccountRequestTime;
        public int isDebugMode;
        public long noAdSubscriptionValidTillTime;

        public string GetName() =>
            this == instance.info ? "You" : nameWithFlag is "" ? "Unknown" : nameWithFlag;

        public bool HasRoomId() => roomId is not "";

        public bool IsNoAdSubscribed() => noAdSubscriptionValidTillTime - Now > 0;

        public long GetLeaderboardStatsByCountry(string stat) =>
            leaderBoardCountryData?[countryCode].Long(stat) ?? 0;

        public Dictionary<string, long> GetAllLeaderboardStatsByCountry(string stat)
        {
            var values = new Dictionary<string, long>();
            foreach (var (country, board) in leaderBoardCountryData ?? [])
            {
                if (board.Long(stat) is { } value) values[country] = value;
            }
            return values;
        }

        /// <summary>The reward of that tournament. One of another tournament is out of date and forgotten.</summary>
        public JsonObject? GetLatestTournamentWorldReward(string tournamentID)
        {
            if (latestTournamentWorldReward.Text("trnmid") is not { } id) return null;
            if (id != tournamentID) latestTournamentWorldReward = null;
            return latestTournamentWorldReward;
        }

        public int GetInventoryShowcasedItem(string itemGroup) =>
            inventoryShowcaseStats.Long(itemGroup) is { } id ? (int)id : -1;

        /// <summary>Someone who wins most of his hands because all others fold is likely to be helped.</summary>
        public bool IsUserPlayingFairPlay()
        {
            if (currentTournamentStats.Long("wc_df") is not { } atShowdown) return true;
            if (currentTournamentStats.Long("wc_af") is not { } byFolds) return true;
            return byFolds <= Items.instance.GetGameConfig("AFWC", 1)
                || byFolds / (float)(atShowdown + byFolds) * 100 < Items.instance.GetGameConfig("AFWR", 100);
        }
    }
}
