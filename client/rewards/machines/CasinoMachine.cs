namespace Quillmoor.Rewards.Machines;

/// <summary>A prize of a machine, with the lines of symbols that win it: "*" stands for any.</summary>
public sealed record MachinePrize(Items.ItemConf Item, long Chips, IReadOnlyList<string[]> Lines);

/// <summary>A machine as the catalogue describes it.</summary>
/// <param name="Item">Its entry.</param>
/// <param name="Currency">The chips that it takes, such as "slc".</param>
/// <param name="Stake">How many for a spin.</param>
/// <param name="Prizes">The smallest first.</param>
public sealed record CasinoMachine(Items.ItemConf Item, string Currency, long Stake, IReadOnlyList<MachinePrize> Prizes)
{
    public const int RaisedStake = 5;

    public const string Slots = "SLOT_MACHINE_1", Wheel = "SPIN_MACHINE_1";

    /// <summary>The player's level is too low.</summary>
    public bool IsLocked => User.instance.stats.level < Item.info.levelRequired;

    public static CasinoMachine? Find(string name) => Items.instance.GetGroupItem("CASINO_GAMES", name)?.As(Read);

    public static CasinoMachine Read(Items.ItemConf item)
    {
        var (currency, price) = item.Price.FirstOrDefault();
        currency ??= item.name == Wheel ? "spc" : "slc";
        return new(item, currency, -JsonFields.ToLong(price) ?? 1, [.. _ReadPrizes(item).OrderBy(prize => prize.Chips)]);
    }

    static IEnumerable<MachinePrize> _ReadPrizes(Items.ItemConf item)
    {
        foreach (var (reference, lines) in item.Settings["prz"] as JsonObject ?? [])
        {
            if (Items.instance.GetItem(reference) is not { } prize) continue;
            var chips = prize.Settings["dbup"].Long("c", 0);
            yield return new(prize, chips, [.. $"{lines}".Split(',').Select(line => line.Split('|'))]);
        }
    }
}
