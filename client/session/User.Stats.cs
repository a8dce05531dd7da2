/*
 * Holds a player's numbers and takes them over from messages that may carry only some of them.
 * UpdateData notes whose numbers they are and passes the message to five helpers, which read it by
 * short keys and give the present value as the fallback, so a missing key changes nothing. No two
 * helpers write the same field, so their order is free. GetStatsByName goes the other way for some
 * of these keys, from the key to the field, and a key changed in a helper has to be changed there,
 * too.
 */
namespace Quillmoor.Session;

public sealed partial class User
{
    /// <summary>What a player owns and has done, in numbers.</summary>
    public sealed class Stats
    {
        /// <summary>
        /// The keys that purchaseData may hold. "prc" is read into purchaseCount as well.
        /// </summary>
        static readonly string[] _purchaseKeys = ["prc_pts", "prc_pc", "prc_pb", "prc_l", "prc_lu", "prc"];

        /// <summary>
        /// The numbers start at 0 and stay there until a message names them, so 0 can mean none or
        /// not told yet.
        /// </summary>
        public long xp, level;
        public long cash, privateTableCash, specialCash, slotChips, spinChips, lastBuyInCash;
        public long wonAtSlots, wonAtWheel;
        public long handsPlayed, handsWon, playDayCount, purchaseCount, lifeTimePurchaseValue;
        public long likesCount, biggestWin, mobCount, referFriendCount, questRewardsCount;
        public long moveCheck, moveCall, moveRaise, moveAllIn, moveFold0, moveFold1, moveFold2, moveFold3;
        public long tournamentPoints, tournamentBestPoints, tournamentBestWorldRank, tournamentBestDivisionRank;
        public long tournamentWinCount, tournamentWinCount_SitNGo, tournamentWinCount_Classic, tournamentWinCount_Showdown;
        public long nextPurchaseOffer;
        public long tournamentRankOne, tournamentRankTwo, tournamentRankThree, tournamentRankTopTen, tournamentRankTopHundred;
        public long winStreakCount;
        public long sitngo_Count, sng_wc, sng_wc_r1, sng_wc_r2;
        public long shdwn_pc, shdw_wc_1, shdw_wc_r2, shdw_wc_r3;
        public long piggyBankCash, piggyBankLevel;

        /// <summary>-1 until it is known.</summary>
        public int currentReachedMilestoneID = -1;
        public string userId = "";

        /// <summary>
        /// Holds a key only once a message has brought a number for it, so look a count up with a
        /// fallback.
        /// </summary>
        public Dictionary<string, long> purchaseData { get; } = [];

        /// <summary>
        /// For example, with level 7 and cash 200, a message of {"c": 500} makes cash 500 and
        /// leaves level at 7. The values are totals that replace the old ones, not gains to be
        /// added.
        /// </summary>
        public void UpdateData(JsonObject? data, string userId)
        {
            // Set before the check for null, so the owner is known even when a message has no
            // usable numbers.
            this.userId = userId;
            if (data is null) return;
            _UpdateBalances(data);
            _UpdatePurchases(data);
            _UpdateMoves(data);
            _UpdateTournaments(data);
            _UpdateSitNGoAndShowdowns(data);
        }

        /// <summary>What can be paid with, and what badges can count; 0 for all else.</summary>
        public long GetStatsByName(string key) => key switch
        {
            "c" => cash,
            "sc" => specialCash,
            "l" => level,
            "wc" => handsWon,
            "hpc" => handsPlayed,
            "pdc" => playDayCount,
            "mc" => mobCount,
            "slc" => slotChips,
            "spc" => spinChips,
            "sng_c" => sitngo_Count,
            "sng_wc" => sng_wc,
            _ => 0,
        };

        /// <summary>
        /// Adds up the counts of all the purchase keys received so far: 2 for "prc_pc" and 3 for
        /// "prc" give 5, and an empty dictionary gives 0. The sum is a long, and the unchecked cast
        /// keeps its low 32 bits, so a total above int.MaxValue wraps around instead of throwing.
        /// </summary>
        public int GetTotalPurchaseCount() => unchecked((int)purchaseData.Values.Sum());

        void _UpdateBalances(JsonObject data)
        {
            xp = data.Long("xp", xp);
            level = data.Long("l", level);
            cash = data.Long("c", cash);
            privateTableCash = data.Long("ptc", privateTableCash);
            specialCash = data.Long("sc", specialCash);
            slotChips = data.Long("slc", slotChips);
            spinChips = data.Long("spc", spinChips);
            wonAtSlots = data.Long("slrw", wonAtSlots);
            wonAtWheel = data.Long("sprw", wonAtWheel);
            lastBuyInCash = data.Long("bic", lastBuyInCash);
            piggyBankCash = data.Long("pggy", piggyBankCash);
            piggyBankLevel = data.Long("pggypc", piggyBankLevel);
        }

        void _UpdatePurchases(JsonObject data)
        {
            purchaseCount = data.Long("prc", purchaseCount);
            lifeTimePurchaseValue = data.Long("prv", lifeTimePurchaseValue);
            nextPurchaseOffer = data.Long("npo", nextPurchaseOffer);
            foreach (var key in _purchaseKeys)
            {
                // Read without a fallback, unlike the fields above, so that a missing key gives
                // null and adds no entry. A count that does arrive replaces the former one: 3 and
                // later 4 leave 4.
                if (data.Long(key) is { } count) purchaseData[key] = count;
            }
        }

        /// <summary>
        /// Covers more than moves at the table: hands, days played, the biggest win, and the counts
        /// of buddies, likes, referrals and quest rewards are read here, too.
        /// </summary>
        void _UpdateMoves(JsonObject data)
        {
            handsPlayed = data.Long("hpc", handsPlayed);
            handsWon = data.Long("wc", handsWon);
            playDayCount = data.Long("pdc", playDayCount);
            biggestWin = data.Long("bw", biggestWin);
            winStreakCount = data.Long("wstr", winStreakCount);
            moveCheck = data.Long("mv_ch", moveCheck);
            moveCall = data.Long("mv_cl", moveCall);
            moveRaise = data.Long("mv_rs", moveRaise);
            moveAllIn = data.Long("mv_ali", moveAllIn);
            moveFold0 = data.Long("mv_fld_0", moveFold0);
            moveFold1 = data.Long("mv_fld_1", moveFold1);
            moveFold2 = data.Long("mv_fld_2", moveFold2);
            moveFold3 = data.Long("mv_fld_3", moveFold3);
            mobCount = data.Long("mc", mobCount);
            likesCount = data.Long("lc", likesCount);
            referFriendCount = data.Long("rfrc", referFriendCount);
            questRewardsCount = data.Long("qrwc", questRewardsCount);
        }

        /// <summary>
        /// The best points and ranks aren't compared with the former ones: what the message says is
        /// taken over, even if it is worse.
        /// </summary>
        void _UpdateTournaments(JsonObject data)
        {
            tournamentWinCount = data.Long("trnmwc", tournamentWinCount);
            tournamentPoints = data.Long("trnmp", tournamentPoints);
            tournamentBestPoints = data.Long("trnmpb", tournamentBestPoints);
            tournamentBestWorldRank = data.Long("trnmbr", tournamentBestWorldRank);
            tournamentBestDivisionRank = data.Long("trnmdvbr", tournamentBestDivisionRank);
            tournamentWinCount_SitNGo = data.Long("trnmwc_sng", tournamentWinCount_SitNGo);
            tournamentWinCount_Classic = data.Long("trnmwc_clc", tournamentWinCount_Classic);
            tournamentWinCount_Showdown = data.Long("trnmwc_shdw", tournamentWinCount_Showdown);
            tournamentRankOne = data.Long("trnm_rnk_1", tournamentRankOne);
            tournamentRankTwo = data.Long("trnm_rnk_2", tournamentRankTwo);
            tournamentRankThree = data.Long("trnm_rnk_3", tournamentRankThree);
            tournamentRankTopTen = data.Long("trnm_rnk_10", tournamentRankTopTen);
            tournamentRankTopHundred = data.Long("trnm_rnk_100", tournamentRankTopHundred);
        }

        /// <summary>
        /// Keys and fields differ in their names here, so match them by the assignment: "shdw_c"
        /// goes to shdwn_pc, and "shdw_rnk_1" to shdw_wc_1, which has no "r" before its number as
        /// the next two have.
        /// </summary>
        void _UpdateSitNGoAndShowdowns(JsonObject data)
        {
            sitngo_Count = data.Long("sng_c", sitngo_Count);
            sng_wc = data.Long("sng_wc", sng_wc);
            sng_wc_r1 = data.Long("sng_wc_r1", sng_wc_r1);
            sng_wc_r2 = data.Long("sng_wc_r2", sng_wc_r2);
            shdwn_pc = data.Long("shdw_c", shdwn_pc);
            shdw_wc_1 = data.Long("shdw_rnk_1", shdw_wc_1);
            shdw_wc_r2 = data.Long("shdw_rnk_2", shdw_wc_r2);
            shdw_wc_r3 = data.Long("shdw_rnk_3", shdw_wc_r3);
        }
    }
}
