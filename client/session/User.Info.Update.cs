/*
 * Merges a reply, which may hold only a few keys, into the fields of a player's Info. UpdateData
 * passes the same object through one step per topic, and a missing key leaves its field as it was,
 * mostly because the present value is given as the fallback. Texts derived from several fields,
 * such as the name line, are rebuilt from whatever the fields hold by then. The order matters at
 * the end: the account step comes after the name step so that the mark of an erased player
 * replaces a name that has just been received. RefreshFilteredTexts needs no reply, since the
 * unfiltered texts are kept beside the shown ones.
 */
namespace Quillmoor.Session;

public sealed partial class User
{
    public sealed partial class Info
    {
        const string LeagueGroup = "TOURNAMENT_LEAGUES";
        const string ErasedName = "*Unknown";
        const int LongestShownName = 20;

        /// <summary>Takes over the keys that are there and keeps everything else.</summary>
        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            _UpdateNameAndCountry(data);
            _UpdatePresence(data);
            _UpdatePicture(data);
            _UpdateRecords(data);
            _UpdateLeague(data);
            _UpdateClan(data);
            _UpdateRewards(data);
            _UpdateAccount(data);
        }

        /// <summary>Shows name and tag line again as the word filter wants them now.</summary>
        public void RefreshFilteredTexts()
        {
            // An erased player keeps his nameOrg, and filtering it again would bring the name back
            // in place of the mark.
            if (deleted) return;
            // Starts from the unfiltered text, because a word that the filter has already changed
            // can't be recovered from name.
            name = Util.FilterLanguage(nameOrg);
            tagLine = Util.FilterLanguage(tagLineOrg);
            _BuildNameLine();
        }

        void _UpdateNameAndCountry(JsonObject data)
        {
            countryCodeReal = data.Text("ccr", countryCodeReal);
            if (data.Text("n") is { } received)
            {
                nameOrg = received;
                name = Util.FilterLanguage(received);
            }
            countryCode = data.Text("cc", countryCode);
            // Runs after both name and country are read, so a reply that brings both builds the
            // line once from the new pair. A reply with neither skips the work.
            if (data.ContainsKey("n") || data.ContainsKey("cc")) _BuildNameLine();
        }

        void _BuildNameLine()
        {
            countryFlagEmoji = Util.GetCountryFlagEmojiFromCode(countryCode);
            // Without a country code this is empty, not a pair of empty brackets.
            countryFlagAndName = countryCode is ""
                ? ""
                : $"{countryFlagEmoji} {Items.instance.GetCountryNameFromCode(countryCode)} ({countryCode})";
            // Only this line is shortened; name keeps its full length. With an empty flag, "Ann"
            // would become " Ann", and TrimStart takes the leading space away.
            nameWithFlag = deleted ? ErasedName : $"{countryFlagEmoji} {Util.ShortString(name, LongestShownName, "...")}".TrimStart();
        }

        void _UpdatePresence(JsonObject data)
        {
            ipAddress = data.Text("ip", ipAddress);
            timeJoined = data.Long("tj", timeJoined);
            timeLastActive = data.Long("tla", timeLastActive);
            lastLevelUpTime = data.Long("tlu", lastLevelUpTime);
            roomId = data.Text("rmid", roomId);
            // Leaves the method when there is no tag line, so a field read below this line would
            // be skipped in such replies.
            if (data.Text("tg") is not { } line) return;
            tagLineOrg = line;
            tagLine = Util.FilterLanguage(line);
        }

        void _UpdatePicture(JsonObject data)
        {
            if (data.Text("avh") is { } avatar)
            {
                avatarHash = avatar;
                // An avatar that yields no address falls back to the picture of the item AVATAR_1,
                // which may itself be missing, so thumbUrl can still be null.
                thumbUrl = Util.GetThumbUrlFromAvatarHash(avatar, "USER_AVATAR", "AVATAR_1")
                    ?? Items.instance.GetGroupItem("USER_AVATAR", "AVATAR_1")?.info?.thumbUrl;
            }
            if (data.Text("avf") is { } frame)
            {
                avatarFrameHash = frame;
                // Only the rounded frame below has a default; the square one stays null when the
                // hash yields none.
                frameUrlSquare = Util.GetFrameUrlFromAvatarFrameHash(frame, false);
                frameUrlRounded = Util.GetFrameUrlFromAvatarFrameHash(frame, true)
                    ?? Items.instance.GetGroupItem("USER_AVATAR_FRAME", "AVATAR_FRAME_DEFAULT")?.info?.thumbUrl;
            }
        }

        void _UpdateRecords(JsonObject data)
        {
            // A record that arrives replaces the old object as a whole; its inner keys are not
            // merged. A value that isn't an object counts as missing.
            biggestWin = data["bw"] as JsonObject ?? biggestWin;
            bestHand = data["bh"] as JsonObject ?? bestHand;
            casinoGames = data["csg"] as JsonObject ?? casinoGames;
            tournamentStats = data["trnmst"] as JsonObject ?? tournamentStats;
            currentTournamentStats = data["trnmst_t"] as JsonObject ?? currentTournamentStats;
            showdownStats = data["shdwst"] as JsonObject ?? showdownStats;
            inventoryShowcaseStats = data["inv_sh"] as JsonObject ?? inventoryShowcaseStats;
            // The ranks below lie inside "lbi", so they are read only when it is there. Records at
            // the top level must be read before this return.
            if (data["lbi"] is not JsonObject boards) return;
            leaderboardStats = boards;
            dl_HandsWonBestRank = boards.Long("wc_d_br", dl_HandsWonBestRank);
            dl_BiggestWinBestRank = boards.Long("bw_d_br", dl_BiggestWinBestRank);
            ml_HandsWonBestRank = boards.Long("wc_m_br", ml_HandsWonBestRank);
            ml_BiggestWinBestRank = boards.Long("bw_m_br", ml_BiggestWinBestRank);
            leaderBoardCountryData = boards["country"] as JsonObject ?? leaderBoardCountryData;
        }

        void _UpdateLeague(JsonObject data)
        {
            tournamentLock = data.Int("trnmp_lck", tournamentLock);
            tournamentLeague = data.Int("trnmlg", tournamentLeague);
            // Looked up on each update, even when the league number hasn't changed.
            tournamentLeagueItemConf = Items.instance.GetGroupItem(LeagueGroup, $"{tournamentLeague}");
            if (data.Text("trnmdv") is not { } division) return;

            // "<x>_<league>_<division>"
            var parts = division.Split('_');
            // An empty division clears all three fields: Split gives one empty part, so the index
            // becomes -1 and the item null. A missing key has returned above and clears nothing.
            tournamentDivisionId = division is "" ? null : division;
            // "a_3_12" gives index 12 and the item of league "3" on the next line. "a_3" gives
            // index -1 but still finds the league.
            tournamentDivisionIndex = parts.Length > 2 && int.TryParse(parts[2], out var index) ? index : -1;
            tournamentDivisionLeagueItemConf = parts.Length > 1 ? Items.instance.GetGroupItem(LeagueGroup, parts[1]) : null;
        }

        void _UpdateClan(JsonObject data)
        {
            // An empty id means that he is in no clan and is stored as null, whereas a missing key
            // keeps the clan.
            if (data.Text("clid") is { } id) clanId = id is "" ? null : id;
        }

        void _UpdateRewards(JsonObject data)
        {
            welcomeBackBonusStatus = data.Int("wbbs", welcomeBackBonusStatus);
            dailyStreakMasteryLevel = data.Int("dsml", dailyStreakMasteryLevel);
            monthlyStreakMasteryLevel = data.Int("msml", monthlyStreakMasteryLevel);
            lastGiftTime = data.Long("lgft", lastGiftTime);
            lastSitNGoReward = data["_lsngrw"] as JsonObject ?? lastSitNGoReward;
            latestTournamentWorldReward = data["_ltrnmwlrw"] as JsonObject ?? latestTournamentWorldReward;
            // Reads the video counters from their own object; without it both stay, and nothing
            // after this return runs.
            if (data["_vdorw"] is not JsonObject videos) return;
            videoRewardFirstCollectTime = videos.Long("ts", videoRewardFirstCollectTime);
            videoRewardCollectCount = videos.Int("c", videoRewardCollectCount);
        }

        void _UpdateAccount(JsonObject data)
        {
            mobCode = data.Long("mcd", mobCode);
            referralId = data.Text("rfru", referralId);
            blockStatus = data.Long("blk", blockStatus);
            skipTutorial = data.Long("skptt", skipTutorial);
            lastPurchaseTime = data.Long("lpt", lastPurchaseTime);
            isMobilePlayer = data.Int("ismp", isMobilePlayer);
            isSteamPlayer = data.Int("isst", isSteamPlayer);
            latestPrivateTableInviteCodeCreated = data.Text("lptinvccr", latestPrivateTableInviteCodeCreated);
            latestPrivateTableInviteCodeJoined = data.Text("lptinvcjn", latestPrivateTableInviteCodeJoined);
            eraseAccountRequestTime = data.Long("eats", eraseAccountRequestTime);
            isDebugMode = data.Int("__dbgm", isDebugMode);
            noAdSubscriptionValidTillTime = data.Long("tsna", noAdSubscriptionValidTillTime);
            // Changes the flag only when the key is there, so later replies without it leave an
            // erased player erased.
            if (data.Long("_del") is { } erased) deleted = erased == 1;
            // Repeated on every update, not only when the flag arrives, because
            // _UpdateNameAndCountry may have set name from "n" moments before.
            if (deleted) name = nameWithFlag = ErasedName;
        }
    }
}
