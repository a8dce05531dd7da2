namespace Quillmoor.Table.Model;

partial class PokerRoom
{
    public sealed class PotInfo
    {
        /// <summary>The chips in this pot.</summary>
        public long cashSelf;

        /// <summary>The chips in this pot and all before it.</summary>
        public long cashTotal;

        /// <summary>The seats that can win this pot.</summary>
        public List<int> players = [];

        /// <summary>What each seat has put into this pot; known for live pots only.</summary>
        public readonly Dictionary<int, long> playerCash = [];

        /// <summary>The seats with chips in this pot or a later one.</summary>
        public readonly List<int> playersAllStakeHolders = [];
        public int potIndex;
        public int potsCount;

        public void UpdateData(JsonObject data)
        {
            cashSelf = data.Long("c", cashSelf);
            if (data["p"] is not JsonArray seats) return;
            players = [.. seats.ToInts()];
            playersAllStakeHolders.AddRange(players);
        }

        public string GetPotName() => NameOf(potIndex, potsCount);

        /// <summary>What the players call a pot.</summary>
        public static string NameOf(int index, int count) =>
            index > 0 ? $"{Term("common/side_pot_text")} {index}"
            : Term(count > 1 ? "common/main_pot_text" : "common/active_pot_text");

        public void PopulateAllStakeHolders(IEnumerable<PotInfo> previousPots)
        {
            foreach (var pot in previousPots) pot.playersAllStakeHolders.AddRange(players);
        }
    }

    public class PotsBase
    {
        public List<PotInfo> list = [];

        public long GetTotalPot() => list is [.., var last] ? last.cashTotal : 0;

        public PotInfo? GetPot(int potIndex) => potIndex >= 0 && potIndex < list.Count ? list[potIndex] : null;
    }

    /// <summary>The pots as the server has counted them.</summary>
    public sealed class Pots : PotsBase
    {
        /// <summary>The last one, which everybody still in plays for.</summary>
        public PotInfo? GetActivePot() => list.LastOrDefault();

        public void UpdateData(JsonArray data)
        {
            list = [];
            foreach (var fields in data.OfType<JsonObject>())
            {
                var pot = new PotInfo { potIndex = list.Count, potsCount = data.Count };
                pot.UpdateData(fields);
                pot.cashTotal = pot.cashSelf + GetTotalPot();
                list.Add(pot);
            }
        }
    }

    /// <summary>Seats that have bet the same amount in this hand.</summary>
    public sealed record BetCashDataGrouped(List<int> seatIds, long cash);

    /// <summary>What one player wins at the end of a hand.</summary>
    public sealed class WinnerData(Pots pots)
    {
        public int seatId;
        public int handId = -1;

        /// <summary>How strong his hand is, from 0 to 1.</summary>
        public double handStrength;
        public long totalWinnings;
        public JsonArray? cards;

        /// <summary>The chips that he takes from each pot.</summary>
        public readonly Dictionary<int, long> deductions = [];

        public IEnumerable<PotInfo> GetDeductionPots() => deductions.Keys.Select(pots.GetPot).OfType<PotInfo>();

        public IEnumerable<string> GetDeductionPotNames() => GetDeductionPots().Select(pot => pot.GetPotName());

        public long GetWinnerChipsInPot(int potIndex) => deductions.GetValueOrDefault(potIndex, -1);
    }
}
