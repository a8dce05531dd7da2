/*
 * Lists a player's records as groups, one ProfileStatsGroup for each entry of ProfileRecords.Of,
 * and builds the list again through _Show when the followed user changes.
 */
namespace Quillmoor.Profile.Stats;

public sealed record ProfileStatsPanelOptions : WidgetItemOptions
{
    public UserBase? user { get; init; }
}

/// <summary>All numbers of a player.</summary>
public sealed class ProfileStatsPanelCtrl : WidgetItemCtrl<ProfileStatsPanelOptions>
{
    [Part] readonly DataListCtrl _generalList = null!;

    protected override void _SetOptions(ProfileStatsPanelOptions options)
    {
        _Show();
        Follow(options.user?.Changed, _Show);
    }

    void _Show()
    {
        // Reads the current Options on each call, and without a user leaves the list as it is.
        if (Options?.user is not { } user) return;
        _generalList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.ProfileStatsGroup, itemsList = ProfileRecords.Of(user), deffered = true,
        });
    }
}
