/*
 * Draws one group of player statistics: a heading with an optional league emblem, then a list in
 * which each row is a ProfileStatItemCtrl with a label and a value.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Profile.Stats;

/// <summary>A title with numbers below it.</summary>
public sealed class ProfileStatsGroupCtrl : WidgetItemCtrl<ProfileStatsGroupOptions>
{
    [Part] readonly LeagueArt _tournamentIcon = null!;
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(ProfileStatsGroupOptions options)
    {
        Classes.Set("sub", options.subGroup);
        // An itemId that is not a whole number, or is missing, leaves league null, and the emblem
        // is then hidden.
        var league = int.TryParse(options.itemId, out var id) ? Items.instance.GetItem(id) : null;
        _tournamentIcon.IsVisible = league is not null;
        _tournamentIcon.League = TournamentTexts.EmblemOf(league);
        // Only the name is escaped, so markup in it shows as plain text. TrimStart drops the space
        // left by an empty emoji.
        RichText.Show(_groupName, $"{options.groupEmoji} {RichText.Escape(options.groupName)}".TrimStart());
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.profile.ProfileStatItem, itemsList = options.groupItems });
    }
}

/// <summary>One number.</summary>
public sealed class ProfileStatItemCtrl : DataListItemCtrl<ProfileStatItemOptions>
{
    [Part] readonly TextBlock _label = null!;
    [Part] readonly TextBlock _value = null!;

    protected override void _SetOptions(ProfileStatItemOptions item) => (_label.Text, _value.Text) = (item.label, item.value);
}
