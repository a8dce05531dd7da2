using System.Globalization;

namespace Quillmoor.Social.Buddies;

/// <summary>The orders of the list of buddies, and what a row says about a player in each.</summary>
public static class BuddyOrder
{
    public const string Name = "name", Active = "active", Wins = "w", BiggestWin = "bw", Level = "l";

    static readonly StringComparer _byLetters = StringComparer.Create(CultureInfo.GetCultureInfo("en-US"), ignoreCase: false);

    /// <summary>Sorts players; those who are equal stand by their names.</summary>
    public static IReadOnlyList<UserBase> Sort(IEnumerable<UserBase> players, string order)
    {
        var byName = players.OrderBy(player => player.info.name, _byLetters);
        return order == Name ? [.. byName] : [.. byName.OrderByDescending(player => order switch
        {
            Active => player.info.timeLastActive,
            Wins => player.stats.handsWon,
            BiggestWin => player.stats.biggestWin,
            Level => player.stats.level,
            _ => player.info.onlineState,
        })];
    }

    /// <summary>What the player is sorted by, or else where he is, and what he has.</summary>
    public static string Describe(UserBase player, string order)
    {
        var line = order switch
        {
            Wins => Term("buddy/hands_won_buddy", ("0", $"{player.stats.handsWon:N0}")),
            BiggestWin => Term("buddy/biggest_win_buddy", ("0", Util.FormatNumber(player.stats.biggestWin))),
            Level => Term("buddy/level_buddy", ("0", $"{player.stats.level:N0}")),
            _ => Whereabouts.Describe(player),
        };
        if (player.stats.cash < 0) return line; // some keep it to themselves
        var chips = Term("buddy/chips_buddy", ("0", Util.FormatNumber(player.stats.cash)));
        return $"{line} · {chips.Replace(' ', '\u00A0')}";
    }
}
