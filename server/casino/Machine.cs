namespace Quillmoor.Server.Casino;

/// <summary>What a machine gives, how often in a million spins, and the stops that show it.</summary>
sealed record MachinePrize(CatalogueItem Item, long Chips, int Odds, IReadOnlyList<int[]> Stops);

/// <summary>A slot machine or a wheel. The prize is drawn first, then one of the pictures that show it.</summary>
sealed class Machine
{
    public const int AllSpins = 1_000_000;

    const int Reels = 3, Symbols = 7;

    public Machine(CatalogueItem item, Catalogue catalogue)
    {
        Item = item;
        (Currency, long stake) = item.Amounts("OB", "dbue").Single();
        Stake = -stake;
        CatalogueItem[] prizes = [.. item.Entries("C", "prz").Keys.Select(key => catalogue.Get(key)!).OrderBy(_ChipsOf)];
        var stops = item.Entries("C", "prz").Values.Any(line => line.Contains('|'))
            ? _OnReels(prizes)
            : [.. prizes.Select((_, place) => (int[][])[[place]])];
        Prizes = [.. prizes.Select((prize, place) => new MachinePrize(prize, _ChipsOf(prize), (int)prize.Number("C", "od"), stops[place]))];
        if (Prizes.Sum(prize => prize.Odds) != AllSpins || Prizes.Any(prize => prize.Odds > 0 && prize.Stops.Count == 0))
        {
            throw new InvalidDataException(
                $"{item.Name}: the odds of its prizes must add up to {AllSpins}, and each must have a picture of its own.");
        }
    }

    public CatalogueItem Item { get; }

    /// <summary>The chips that it takes, such as "slc".</summary>
    public string Currency { get; }

    public long Stake { get; }

    /// <summary>How much the jackpot grows with each stake; 0 for a machine without one.</summary>
    public long AddsToJackpot => Item.Number("C", "jpa");

    /// <summary>The smallest first.</summary>
    public IReadOnlyList<MachinePrize> Prizes { get; }

    public MachinePrize? Jackpot => AddsToJackpot > 0 ? Prizes[^1] : null;

    /// <summary>Who wins as much is told to the others: the upper half of the prizes.</summary>
    public long LeastBigWin => Prizes[(Prizes.Count + 1) / 2].Chips;

    /// <param name="random">Gives a number from 0 to below its argument, each as likely as the others.</param>
    public (MachinePrize Prize, int[] Stops) Draw(Func<int, int> random)
    {
        var left = random(AllSpins);
        var prize = Prizes.First(prize => (left -= prize.Odds) < 0);
        return (prize, prize.Stops[random(prize.Stops.Count)]);
    }

    static long _ChipsOf(CatalogueItem prize) => prize.Amounts("C", "dbup")["c"];

    /// <summary>Every picture on the reels belongs to the best prize that it wins.</summary>
    IReadOnlyList<int[]>[] _OnReels(CatalogueItem[] prizes)
    {
        string[][][] lines = [.. prizes.Select(prize =>
            Item.Entries("C", "prz")[prize.Key].Split(',').Select(line => line.Split('|')).ToArray())];
        var stops = prizes.Select(_ => new List<int[]>()).ToArray();
        for (var picture = 0; picture < Symbols * Symbols * Symbols; picture++)
        {
            int[] shown = [picture / (Symbols * Symbols), picture / Symbols % Symbols, picture % Symbols];
            bool IsShown(string[] line) => Enumerable.Range(0, Reels).All(reel => line[reel] == "*" || line[reel] == $"{shown[reel]}");
            var best = Array.FindLastIndex(lines, prize => prize.Any(IsShown));
            if (best >= 0) stops[best].Add(shown);
        }
        return stops;
    }
}
