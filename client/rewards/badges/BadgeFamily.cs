using Quillmoor.Art;

namespace Quillmoor.Rewards.Badges;

/// <summary>Badges for one thing that players do, from the easiest to the hardest.</summary>
/// <param name="Item">Its entry in the catalogue.</param>
/// <param name="Symbol">What its medals show.</param>
/// <param name="Earned">The steps that the player has reached, up to the first that he hasn't.</param>
/// <param name="Next">The step to come; none when all are earned, or when the family is another player's.</param>
public sealed record BadgeFamily(Items.ItemConf Item, Symbol Symbol, IReadOnlyList<Items.ItemConf> Earned, Items.ItemConf? Next)
{
    public static IReadOnlyList<BadgeFamily> Of(UserBase player)
    {
        var isOwn = player.userId == User.instance.userId;
        var earned = (isOwn ? User.instance : player).achievements.list;
        var symbols = Enum.GetValues<Symbol>();
        return [.. (Items.instance.GetGroup("ACHIEVEMENTS_LIST")?.items ?? []).Select((family, place) =>
        {
            var steps = StepsOf(family);
            Items.ItemConf[] reached = [.. steps.TakeWhile(step => earned.Contains($"{step.itemId}"))];
            var next = isOwn ? steps.ElementAtOrDefault(reached.Length) : null;
            return new BadgeFamily(family, symbols[place % symbols.Length], reached, next);
        })];
    }

    /// <summary>A family's badges, the smallest target first.</summary>
    public static IReadOnlyList<Items.ItemConf> StepsOf(Items.ItemConf family) =>
    [
        .. (family.Settings["al"] as JsonObject ?? [])
            .Select(entry => Items.instance.GetItem(entry.Key))
            .OfType<Items.ItemConf>()
            .OrderBy(TargetOf),
    ];

    public static long TargetOf(Items.ItemConf badge) => badge.Settings.Long("cfm", 1);

    /// <summary>How far the signed-in player is with a badge.</summary>
    public static long CountOf(Items.ItemConf badge) => User.instance.stats.GetStatsByName(badge.Settings.Text("ac", ""));

    /// <summary>So many of what a badge counts. Chips are shortened.</summary>
    public static string Write(Items.ItemConf badge, long count) =>
        badge.Settings.Text("ac") == Currency.Chips ? Util.FormatChips(count) : $"{count:N0}";

    public static JsonObject RewardOf(Items.ItemConf badge) => badge.data["OR"]?["dbup"] as JsonObject ?? [];

    /// <summary>The medal for a badge: its family's symbol, its own step.</summary>
    public static (Symbol Symbol, int Step) MedalOf(Items.ItemConf badge)
    {
        var family = Of(User.instance).FirstOrDefault(family => StepsOf(family.Item).Contains(badge));
        return family is null ? default : (family.Symbol, StepsOf(family.Item).TakeWhile(step => step != badge).Count() + 1);
    }
}
