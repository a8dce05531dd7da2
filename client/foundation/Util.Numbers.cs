using System.Globalization;

namespace Quillmoor;

public static partial class Util
{
    static readonly string[] _unseenRewards = ["pdc", "slrw", "sprw"];

    /// <summary>A short form of large numbers, like "1.23B" or "1.5K".</summary>
    /// <param name="number">Negative numbers are never shortened.</param>
    /// <param name="wholeNumber">True to round down instead of showing decimals.</param>
    public static string FormatNumber(long number, bool wholeNumber = false)
    {
        var (unit, letter) = number switch
        {
            >= 1_000_000_000 => (1e9, "B"),
            >= 1_000_000 => (1e6, "M"),
            >= 1000 => (1e3, "K"),
            _ => (1, ""),
        };
        if (letter == "") return number.ToString(CultureInfo.InvariantCulture);
        var value = number / unit;
        return (wholeNumber ? $"{Math.Floor(value):#,#}" : $"{value:#,#.##}") + letter;
    }

    public static string FormatChips(long chips, bool wholeNumber = false) => FormatNumber(chips, wholeNumber);

    /// <summary>Chips as they stand at a table: every one of them, until the number gets too long to read at a glance.</summary>
    public static string FormatTableChips(long chips) => chips < 1_000_000 ? chips.ToString("N0") : FormatChips(chips);

    /// <summary>The blinds of a table, like "(Blinds 50K / 100K)".</summary>
    public static string GetTableBlinds(Items.ItemConf tableItem)
    {
        var blinds = tableItem.Settings.Text("mbl", "").Split('/');
        return $"(Blinds {FormatChips(_Parse(blinds[0]))} / {FormatChips(_Parse(blinds[1]))})";
    }

    /// <summary>A list of rewards with bold amounts, like "&lt;b&gt;1,500&lt;/b&gt; Chips".</summary>
    public static string SerializeRewards(JsonObject? rewards, bool newLine = false, bool formatNumber = false)
    {
        var parts = _Amounts(rewards).Where(reward => !_unseenRewards.Contains(reward.Key)).Select(reward =>
        {
            var text = formatNumber ? FormatNumber(reward.Amount) : reward.Amount.ToString("N0");
            return $"<b>{text}</b> {NameOf(reward.Key, reward.Amount)}";
        });
        return string.Join(newLine ? ",\n" : ", ", parts);
    }

    /// <summary>A list of rewards with coloured amounts.</summary>
    /// <param name="rewards">Amounts by reward key.</param>
    /// <param name="rewardColorCode">The colour of the amounts.</param>
    /// <param name="isValueBold">True for bold amounts.</param>
    /// <param name="rewardPrefix">True to write the amount before the name.</param>
    public static string SerializeRewards(JsonObject? rewards, string rewardColorCode, bool isValueBold = false, bool rewardPrefix = true)
    {
        var parts = _Amounts(rewards).Select(reward =>
        {
            var text = reward.Key == "c" ? FormatChips(reward.Amount) : reward.Amount.ToString("N0");
            if (isValueBold) text = $"<b>{text}</b>";
            text = $"<color={rewardColorCode}>{text}</color>";
            var name = NameOf(reward.Key, reward.Amount);
            return rewardPrefix ? $"{text} {name}" : $"{name} {text}";
        });
        return string.Join(", ", parts);
    }

    /// <summary>What so many of a currency are called: "1 VIP token".</summary>
    public static string NameOf(string reward, long amount) => (reward, IsOne(amount)) switch
    {
        ("sc", true) => Term("common/one_sc"),
        ("slc", true) => Term("common/one_slc"),
        ("spc", true) => Term("common/one_spc"),
        _ => Items.instance.GetPropertyName(reward),
    };

    /// <summary>A share of each reward, rounded down; what comes to nothing is left out.</summary>
    public static JsonObject GetPartialRewards(JsonObject? rewards, float percent, ICollection<string>? validKeys = null)
    {
        var parts = new JsonObject();
        foreach (var (key, amount) in _Amounts(rewards))
        {
            if (validKeys?.Contains(key) == false) continue;
            var part = (long)((decimal)percent * amount / 100);
            if (part > 0) parts[key] = part.ToString(CultureInfo.InvariantCulture);
        }
        return parts;
    }

    /// <summary>A player's code in groups of three digits, like "012 345 678".</summary>
    public static string FormatMobCode(long code, long sectionCount = 3)
    {
        var sections = new string[sectionCount];
        for (var i = sectionCount - 1; i >= 0; i--, code /= 1000) sections[i] = _Text($"{code % 1000:000}");
        return string.Join(' ', sections);
    }

    /// <summary>A club's code, like "012 345".</summary>
    public static string FormatClanCode(long code) => FormatMobCode(code, 2);

    /// <summary>The player's code that a message holds, or -1.</summary>
    public static long GetMobCodeFromMessage(string? message) => _OnlyNumber(message, digitCount: 9);

    /// <summary>The club's code that a message holds, or -1.</summary>
    public static long GetClanCodeFromMessage(string? message) => _OnlyNumber(message, digitCount: 6);

    static IEnumerable<(string Key, long Amount)> _Amounts(JsonObject? rewards) =>
        (rewards ?? []).Select(reward => (reward.Key, Amount: JsonFields.ToLong(reward.Value) ?? 0)).Where(reward => reward.Amount != 0);

    static long _OnlyNumber(string? message, int digitCount)
    {
        var digits = string.Concat((message ?? "").Where(char.IsAsciiDigit));
        return digits.Length == digitCount ? _Parse(digits) : -1;
    }

    static long _Parse(string number) => long.Parse(number, NumberStyles.Integer, CultureInfo.InvariantCulture);
}
