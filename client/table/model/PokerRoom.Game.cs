using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Model;

partial class PokerRoom
{
    /// <summary>The hand that is played, as far as the viewer may see it.</summary>
    public sealed partial class Game
    {
        /// <summary>The seats that post the blinds; these are no amounts.</summary>
        public int bigBlind, smallBlind;
        public int[]? joinBlinds;
        public long timeStart, timeEnd;
        public int[]? tableCards;

        /// <summary>What was bet in this round; the finished rounds are in <see cref="rounds"/>.</summary>
        public readonly Moves moves = new();
        public readonly Rounds rounds = new();

        /// <summary>The pots as the server has counted them at the end of the last round.</summary>
        public readonly Pots pots = new();
        public readonly Players players = new();
        public Cards viewerCards = new();

        /// <summary>Cards that lay open already when the room was loaded; what happens later is told by events.</summary>
        public IReadOnlyDictionary<int, int[]> openCards = new Dictionary<int, int[]>();
        public readonly PlayerNetworkLatency playerNetworkLatency = new();
        public long npcCount, realPlayerCount, sameIPCount, sameClanCount;
        public readonly HandStrengthInfo handStrengthInfo = new();

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            bigBlind = data.Int("bbl", bigBlind);
            smallBlind = data.Int("sbl", smallBlind);
            if (data["jbl"] is JsonArray newJoinBlinds) joinBlinds = [.. newJoinBlinds.ToInts()];
            if (data["tblcrds"] is JsonArray newTableCards) tableCards = [.. newTableCards.ToInts()];
            if (data["moves"] is JsonArray newMoves) moves.UpdateData(newMoves);
            if (data["rounds"] is JsonArray newRounds) rounds.UpdateData(newRounds);
            if (data["p"] is JsonObject newPlayers) players.UpdateData(newPlayers);
            if (data["crds"] is JsonArray newCards) viewerCards.UpdateData(newCards);
            openCards = TableEvents.ReadCards(data["opcrds"]);
            if (data["pots"] is JsonArray newPots) pots.UpdateData(newPots);
            if (data["hstri"] is JsonObject newStrength) handStrengthInfo.UpdateData(newStrength);
            timeStart = data.Long("ts", timeStart);
            timeEnd = data.Long("te", timeEnd);
            npcCount = data.Long("npc_c", npcCount);
            realPlayerCount = data.Long("ru_c", realPlayerCount);
            sameIPCount = data.Long("sip_c", sameIPCount);
            sameClanCount = data.Long("scln_c", sameClanCount);
            if (data["lat_data"] is JsonObject newLatency) playerNetworkLatency.UpdateData(newLatency);
        }

        /// <summary>Who got cards, also if he has left since: he has folded before, or is all in.</summary>
        int[] _Dealt => [.. rounds.list.Append(moves).SelectMany(round => round.list.Keys).Union(players.list.Keys)];

        /// <summary>The seat with the dealer's button: before the small blind, and the small blind himself in a duel.</summary>
        public int Dealer
        {
            get
            {
                if (_Dealt is not { Length: > 2 } dealt) return smallBlind;
                return dealt.Where(seat => seat < smallBlind).DefaultIfEmpty(dealt.Max()).Max();
            }
        }

        /// <summary>The seat that acts first once cards lie on the table.</summary>
        public int FirstAfterFlop => Dealer == smallBlind ? bigBlind : smallBlind;

        /// <summary>True while a hand is running.</summary>
        public bool IsPlaying() => players.list.Count > 0;

        public bool HasJoinBliends(int seatId) => joinBlinds?.Contains(seatId) == true;

        /// <summary>The blind that the player on this seat has posted.</summary>
        public BlindKind BlindOf(int seatId) =>
            seatId == smallBlind ? BlindKind.Small
            : seatId == bigBlind ? BlindKind.Big
            : HasJoinBliends(seatId) ? BlindKind.Join
            : BlindKind.None;

        /// <summary>The hand is long over, and no other can begin.</summary>
        public void Forget()
        {
            players.list = [];
            RemoveViewerCards();
        }

        public void RemoveViewerCards()
        {
            viewerCards = new Cards();
            handStrengthInfo.Reset();
        }
    }

    /// <summary>Those who still take part in the hand, by seat.</summary>
    public sealed class Players
    {
        public Dictionary<int, PlayerInfo> list = [];

        public void UpdateData(JsonObject data)
        {
            Dictionary<int, PlayerInfo> players = [];
            foreach (var (seatId, player) in data.Numbered())
            {
                if (player is JsonObject fields) (players[seatId] = new PlayerInfo()).UpdateData(fields);
            }
            list = players;
        }

        public void AddPlayerData(int playerIndex, JsonObject? data)
        {
            if (data is null) return;
            if (!list.TryGetValue(playerIndex, out var player)) player = list[playerIndex] = new PlayerInfo();
            player.UpdateData(data);
        }

        public void RemovePlayerData(int seatId) => list.Remove(seatId);

        /// <summary>The hand is over: nobody is to act any more, also when the others have left before his move.</summary>
        public void EndTurn()
        {
            foreach (var player in list.Values.Where(player => player.status == PlayerInfo.ToAct)) player.status = PlayerInfo.Waiting;
        }

        /// <summary>Somebody else can still bet.</summary>
        public bool CanOthersBet(int seatId) =>
            list.Any(other => other.Key != seatId && other.Value.status is not (PlayerInfo.AllIn or PlayerInfo.Folded));

        public bool IsAllPlayersAllIn() => list.Values.All(player => player.status == PlayerInfo.AllIn);
    }

    public sealed class PlayerInfo
    {
        public const string ToAct = "p", Folded = "fld", AllIn = "ali", Waiting = "in";

        public string status = "";
        public readonly PlayerOptions options = new();

        public void UpdateData(JsonObject data)
        {
            status = data.Text("s", status);
            if (data["opt"] is JsonObject newOptions) options.UpdateData(newOptions);
        }
    }

    /// <summary>What the player to act may do.</summary>
    public sealed class PlayerOptions
    {
        public const string CallOrRaise = "cl", CheckOrRaise = "ch", CheckOrAllIn = "chali", OnlyAllIn = "ali";

        /// <summary>The allowed moves.</summary>
        public string action = "";
        public double timeStart;
        public long maxRaiseAmount = -1;
        public long callAmount;
        public long biggestRaiseDelta;

        public void UpdateData(JsonObject data)
        {
            action = data.Text("a", action);
            timeStart = data.Double("ts", timeStart);
            maxRaiseAmount = data.Long("mra", maxRaiseAmount);

            // these two are left out when they are 0
            callAmount = data.Long("c", 0);
            biggestRaiseDelta = data.Long("brd", 0);
        }
    }

    /// <summary>The moves of one betting round, by seat.</summary>
    public sealed class Moves
    {
        public Dictionary<int, List<MoveInfo>> list = [];

        /// <summary>The most by which somebody has raised the bet; who raises has to raise by as much.</summary>
        public long BiggestRaise { get; private set; }

        public void UpdateData(JsonArray data)
        {
            ClearMoves();
            foreach (var move in data.OfType<JsonObject>())
            {
                if (move.Long("sid") is { } seatId) AddMoveData((int)seatId, move);
            }
        }

        public void AddMoveData(int seatDataIndex, JsonObject? data)
        {
            if (data is null) return;
            if (!list.TryGetValue(seatDataIndex, out var moves)) moves = list[seatDataIndex] = [];
            var top = HighestBet;
            moves.Add(new MoveInfo(data));
            BiggestRaise = Math.Max(BiggestRaise, HighestBet - top);
        }

        /// <summary>What lies before a seat. Antes are no bets: they go into the pot at once.</summary>
        public long BetOf(int seat) =>
            list.GetValueOrDefault(seat)?.Where(move => move.blind != BlindKind.Ante).Sum(move => move.cash) ?? 0;

        public long Antes => list.Values.SelectMany(moves => moves).Where(move => move.blind == BlindKind.Ante).Sum(move => move.cash);

        public long HighestBet => list.Keys.Select(BetOf).DefaultIfEmpty().Max();

        public void ClearMoves() => (list, BiggestRaise) = ([], 0);
    }

    /// <summary>What a player did at his turn. A blind is a move as well.</summary>
    public sealed class MoveInfo(JsonObject data)
    {
        public readonly MoveKind action = data.Text("a", "") switch
        {
            "fld" => MoveKind.Fold,
            "ch" => MoveKind.Check,
            "cl" => MoveKind.Call,
            "rs" => MoveKind.Raise,
            "ali" => MoveKind.AllIn,
            _ => MoveKind.None,
        };

        public readonly BlindKind blind = data.Text("bl", "") switch
        {
            "sb" => BlindKind.Small,
            "bb" => BlindKind.Big,
            "jb" => BlindKind.Join,
            "an" => BlindKind.Ante,
            _ => BlindKind.None,
        };

        public readonly long cash = data.Long("c", 0);

        /// <summary>What made the move: a button, a choice ahead, or the end of the player's time.</summary>
        public readonly string source = data.Text("_src", "");
    }

    /// <summary>The finished betting rounds of the hand, oldest first.</summary>
    public sealed class Rounds
    {
        public List<Moves> list = [];

        public void UpdateData(JsonArray data)
        {
            list = [];
            foreach (var round in data.OfType<JsonArray>())
            {
                var moves = new Moves();
                moves.UpdateData(round);
                list.Add(moves);
            }
        }

        public void ClearRounds() => list = [];

        /// <summary>Files the moves of a round that has ended. Who clears them then leaves the filed ones as they are.</summary>
        public void AddMovesListToRounds(Moves moves) => list.Add(new Moves { list = moves.list });
    }

    public sealed class Cards
    {
        public int[]? list;

        public void UpdateData(JsonArray data) => list = [.. data.ToInts()];

        public int GetCardsCount() => list?.Length ?? 0;
    }

    /// <summary>The hand that the viewer has made so far.</summary>
    public sealed class HandStrengthInfo
    {
        /// <summary>The table has shown it: what tells of it elsewhere would give away cards that aren't open yet.</summary>
        public static Change OnUpdateHandStrenth { get; } = new();

        /// <summary>From 0 to 1.</summary>
        public float handStrength;
        public long score;

        /// <summary>The catalogue item of the hand's rank, -1 for none.</summary>
        public int handId = -1;
        public JsonArray? cards;

        public void UpdateData(JsonObject data)
        {
            handStrength = (float)data.Double("hstr", handStrength);
            score = data.Long("scr", score);
            handId = data.Int("h", handId);
            if (data["crds"] is JsonArray newCards) cards = newCards;
        }

        public void Reset()
        {
            handStrength = 0;
            handId = -1;
            cards = null;
        }
    }

    /// <summary>When players had a bad connection; replays show it.</summary>
    public sealed class PlayerNetworkLatency
    {
        public readonly Dictionary<string, List<NetworkLatencyInfo>> list = [];

        public void UpdateData(JsonObject data)
        {
            list.Clear();
            foreach (var (userId, stretches) in data)
            {
                list[userId] = [.. (stretches as JsonArray ?? []).OfType<JsonObject>()
                    .Where(stretch => stretch.Long("st") is not null && stretch.Long("et") is not null)
                    .Select(stretch => new NetworkLatencyInfo(stretch.Long("st", 0), stretch.Long("et", 0)))];
            }
        }
    }
}
