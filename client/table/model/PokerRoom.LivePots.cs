namespace Quillmoor.Table.Model;

// The server counts the pots at the end of a betting round only. What they hold after each single bet is worked out here.
partial class PokerRoom
{
    partial class Game
    {
        public PotsBase livePots = new();

        /// <summary>The seats by what they have bet in this hand, the lowest bet first.</summary>
        public List<BetCashDataGrouped> liveBetsGrouped = [];

        /// <summary>What each seat has bet in this hand.</summary>
        public Dictionary<int, long> liveBets = [];

        /// <param name="processReturns">True when a round is over: what nobody has called goes back and counts no more.</param>
        public void ReEvaluateLivePots(bool processReturns)
        {
            liveBets = _SumUpBets();
            if (processReturns) _FindAndRemoveCashReturnsFromBets();
            liveBetsGrouped = [.. liveBets.GroupBy(bet => bet.Value, bet => bet.Key).OrderBy(group => group.Key)
                .Select(group => new BetCashDataGrouped([.. group], group.Key))];
            _GeneratePots();
            PokerRoomCtrl.TriggerOnUpdateLivePots();
        }

        public void ClearEvalBets()
        {
            liveBetsGrouped = [];
            liveBets = [];
            livePots = new PotsBase();
        }

        Dictionary<int, long> _SumUpBets()
        {
            Dictionary<int, long> bets = [];
            foreach (var (seatId, seatMoves) in rounds.list.Append(moves).SelectMany(round => round.list))
            {
                bets[seatId] = bets.GetValueOrDefault(seatId) + seatMoves.Sum(move => Math.Max(0, move.cash));
            }
            foreach (var seatId in players.list.Keys) bets.TryAdd(seatId, 0);
            return bets;
        }

        void _FindAndRemoveCashReturnsFromBets()
        {
            var highest = liveBets.OrderByDescending(bet => bet.Value).Take(2).ToArray();
            if (highest is [var most, var second]) liveBets[most.Key] = second.Value;
        }

        /// <summary>An all-in closes the pot at its amount; everything that is bet above it goes into the next one.</summary>
        void _GeneratePots()
        {
            livePots = new PotsBase();
            var pot = new PotInfo();
            var (sum, seats, level) = (0L, 0, 0L);
            foreach (var group in liveBetsGrouped)
            {
                sum += group.cash * group.seatIds.Count;
                seats += group.seatIds.Count;
                pot.players.AddRange(group.seatIds);
                pot.playersAllStakeHolders.AddRange(group.seatIds);
                foreach (var seatId in group.seatIds) pot.playerCash[seatId] = group.cash - level;

                var hasAllIn = group.seatIds.Any(seatId => players.list.GetValueOrDefault(seatId)?.status == PlayerInfo.AllIn);
                if (!hasAllIn && group != liveBetsGrouped[^1]) continue;

                pot.PopulateAllStakeHolders(livePots.list);
                pot.potIndex = livePots.list.Count;
                pot.cashTotal = sum + group.cash * (liveBets.Count - seats);
                pot.cashSelf = pot.cashTotal - livePots.GetTotalPot();
                foreach (var (seatId, bet) in liveBets)
                {
                    if (bet > group.cash) pot.playerCash[seatId] = group.cash - level;
                }
                livePots.list.Add(pot);
                level = group.cash;
                pot = new PotInfo();
            }

            foreach (var made in livePots.list)
            {
                made.potsCount = livePots.list.Count;
                made.playersAllStakeHolders.Sort((one, other) => _FromSmallBlind(one).CompareTo(_FromSmallBlind(other)));
            }
        }

        int _FromSmallBlind(int seatId) => seatId >= smallBlind ? seatId - smallBlind : seatId - smallBlind + 9;
    }
}
