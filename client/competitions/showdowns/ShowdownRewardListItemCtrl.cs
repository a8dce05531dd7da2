/*
 * Writes one line of news about a player whose showdown is over: his place if it is final, his
 * shortened name, and a phrase for winners or for those knocked out.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

/// <param name="rank">The place, -1 while it may still change.</param>
/// <param name="userName">The player.</param>
public sealed record ShowdownRewardListItemOptions(long rank, string userName) : BaseComponentOptions;

/// <summary>How a showdown has ended for somebody.</summary>
public sealed class ShowdownRewardListItemCtrl : DataListItemCtrl<ShowdownRewardListItemOptions>
{
    const int LastWinner = 3, LongestName = 15;

    [Part] readonly TextBlock _rank = null!;
    [Part] readonly TextBlock _userName = null!;

    protected override void _SetOptions(ShowdownRewardListItemOptions item)
    {
        // Place 3 still gets the winners' phrase, 4 the other one. A place of -1 fails the lower
        // bound, so it also reads as knocked out, with the place hidden.
        var isWinner = item.rank is >= 1 and <= LastWinner;
        (_rank.IsVisible, _rank.Text) = (item.rank != -1, Util.AddOrdinal(item.rank));
        var news = Term(isWinner ? "show_down/showdown_winners_notification" : "show_down/showdown_knocked_out_notification");
        _userName.Text = $"{Util.ShortString(item.userName, LongestName, "...")} {news}";
    }
}
