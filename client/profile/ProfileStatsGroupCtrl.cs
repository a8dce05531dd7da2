/*
 * Shows a titled group of statistics, where the group control hands its items to a list and the
 * item control writes one label and its value.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile;

/// <summary>A title with numbers below it.</summary>
public sealed class ProfileStatsGroupCtrl : WidgetItemCtrl<ProfileStatsGroupOptions>
{
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(ProfileStatsGroupOptions options)
    {
        Classes.Set("sub", options.subGroup);
        // Without an emoji the text would begin with a space, which TrimStart removes. The name is
        // escaped because RichText would read markup in it.
        RichText.Show(_groupName, $"{options.groupEmoji} {RichText.Escape(options.groupName)}".TrimStart());
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.profile.ProfileStatItem, itemsList = options.groupItems });
    }
}

/// <summary>One number.</summary>
public sealed class ProfileStatItemCtrl : DataListItemCtrl<ProfileStatItemOptions>
{
    [Part] readonly TextBlock _label = null!;
    [Part] readonly TextBlock _value = null!;

    /// <summary>
    /// Set as plain text, so nothing is escaped here.
    /// </summary>
    protected override void _SetOptions(ProfileStatItemOptions item) => (_label.Text, _value.Text) = ($"{item.emoji} {item.label}".TrimStart(), item.value);
}
