using System.Globalization;

namespace Quillmoor.Competitions.Boards;

/// <summary>What a finished board was about, in words.</summary>
/// <param name="Category">"Daily" or "Seasonal".</param>
/// <param name="Region">A country with its flag, or the world.</param>
/// <param name="Stat">What was ranked.</param>
/// <param name="Period">Which day or season.</param>
/// <param name="Icon">The name of its icon.</param>
public readonly record struct BoardName(string Category, string Region, string Stat, string Period, string? Icon)
{
    const int PartsWithCountry = 5;

    /// <param name="id">Such as "daily_wc_d_FI_20815": country and number come last.</param>
    public static BoardName Read(string id)
    {
        var parts = id.Split('_');
        var (stat, period) = (parts.ElementAtOrDefault(1), parts.ElementAtOrDefault(2));
        var country = parts.Length == PartsWithCountry ? parts[3] : null;
        var hasNumber = long.TryParse(parts[^1], NumberStyles.None, CultureInfo.InvariantCulture, out var number);
        return new(
            Category: period switch { "d" => Term("common/daily"), "m" => Term("common/seasonal_label"), _ => "" },
            Region: country is null
                ? Term("common/world")
                : $"{Util.GetCountryFlagEmojiFromCode(country)} {Items.instance.GetCountryNameFromCode(country)}",
            Stat: stat switch
            {
                "bw" => Term("leaderboard/leaderboard_biggest_win_label"),
                "wc" => Term("leaderboard/leaderboard_hand_won_label"),
                _ => "",
            },
            Period: hasNumber && period is "d" or "m" ? BoardQuery.NameOf(period == "m", number) : "",
            Icon: stat switch { "bw" => "icon_color_reward_biggest_win", "wc" => "icon_color_reward_hands_win", _ => null });
    }
}
