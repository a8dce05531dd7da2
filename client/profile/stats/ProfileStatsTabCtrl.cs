/*
 * Fills the statistics tab in two passes through SetOptions. The first comes with a user and no
 * widgets, and asks UserStore for the profile data. The callback then builds the widgets and calls
 * SetOptions again with them, which the base class shows.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Stats;

public sealed record ProfileStatsTabOptions : WidgetItemWidgetListOptions
{
    public UserBase? user { get; init; }
}

/// <summary>How a player plays and what he has reached, as soon as the server has told it.</summary>
public sealed class ProfileStatsTabCtrl : WidgetItemWidgetListCtrl
{
    const int HalfWidth = 288;

    [Part] readonly Control _loadingLabel = null!;

    /// <summary>
    /// The latest request, compared by reference to tell whether an answer still belongs to it.
    /// </summary>
    ProfileStatsTabOptions? _asked;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // Options that already carry widgets stop here, otherwise the second pass would ask again
        // without end.
        if (options is not ProfileStatsTabOptions { user: { } user, widgets.Count: 0 } own) return;
        _asked = own;
        UserStore.instance.GetOrFetchProfileData(user.userId, () =>
        {
            // The answer may come after the tab is gone or another player was asked for, and is
            // then dropped.
            if (!IsDestroyed && ReferenceEquals(_asked, own)) _RenderStatsWidgets(own, user);
        });
    }

    void _RenderStatsWidgets(ProfileStatsTabOptions own, UserBase user)
    {
        _loadingLabel.IsVisible = false;
        string[] kinds = user.stats.biggestWin > 0 ? ["bw", "bh"] : []; // who has never won has no hand to be proud of
        var hands = kinds
            .Select(kind => new ProfileStatsBestGameOptions { user = user, statsType = kind })
            .Where(hand => hand.Hand is not null)
            .ToArray();
        var isPair = hands.Length == 2; // they stand side by side
        var bestGames = hands.Select(hand => new ClosableWindowOptionsWidget(
            R.data.profile.ProfileStatsBestGame, hand with { preferredWidth = isPair ? HalfWidth : -1 })).ToArray();
        // Two hands, each 288 wide, are wrapped into one horizontal row, so bestGames then holds a
        // single widget. One hand stays as it is, and none adds nothing.
        if (isPair)
        {
            var row = new WidgetItemWidgetListOptions { widgets = bestGames };
            bestGames = [new(R.data.coreComponents.WidgetItemHorizontalList, row)];
        }
        SetOptions(own with
        {
            widgets =
            [
                new(R.data.profile.PerformanceStatsWidget, PerformanceStatsWidgetOptions.Of(user.stats)),
                .. bestGames,
                new(R.data.profile.ProfileStatsPanel, new ProfileStatsPanelOptions { user = user }),
            ],
        });
    }
}
