/*
 * Shows the statistics of a player once his profile data is there. SetOptions runs twice for this:
 * the first call has a user but no widgets and requests the data, and the reply makes
 * _RenderStatsWidgets build the widgets and call SetOptions again with them. The second call draws
 * them through the base class and asks for nothing.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile;

public sealed record ProfileStatsTabOptions : WidgetItemWidgetListOptions
{
    public UserBase? user { get; init; }
}

/// <summary>How a player plays and what he has reached, as soon as the server has told it.</summary>
public sealed class ProfileStatsTabCtrl : WidgetItemWidgetListCtrl
{
    [Part] readonly Control _loadingLabel = null!;

    ProfileStatsTabOptions? _asked;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // The empty widget list marks a request still to be made. Without that test the filled
        // options would fetch again, without end.
        if (options is not ProfileStatsTabOptions { user: { } user, widgets.Count: 0 } own) return;
        _asked = own;
        UserStore.instance.GetOrFetchProfileData(user.userId, () =>
        {
            // A reply can come after the tab is gone or another request has replaced this one. The
            // test is by reference because records with equal contents compare as equal.
            if (!IsDestroyed && ReferenceEquals(_asked, own)) _RenderStatsWidgets(own, user);
        });
    }

    void _RenderStatsWidgets(ProfileStatsTabOptions own, UserBase user)
    {
        _loadingLabel.IsVisible = false;
        ClosableWindowOptionsWidget bestGames = new(R.data.coreComponents.WidgetItemHorizontalList, new WidgetItemWidgetListOptions
        {
            widgets = [.. new[] { "bw", "bh" }.Select(kind => new ClosableWindowOptionsWidget(R.data.profile.ProfileStatsBestGame, new ProfileStatsBestGameOptions { user = user, statsType = kind, preferredWidth = 288 }))],
        });
        // The copy has at least two widgets, even for a player without a biggest win, so the guard
        // in SetOptions stops there.
        SetOptions(own with
        {
            widgets =
            [
                new(R.data.profile.PerformanceStatsWidget, PerformanceStatsWidgetOptions.Of(user.stats)),
                .. user.stats.biggestWin > 0 ? [bestGames] : Array.Empty<ClosableWindowOptionsWidget>(),
                new(R.data.profile.ProfileStatsPanel, new ProfileStatsPanelOptions { user = user }),
            ],
        });
    }
}
