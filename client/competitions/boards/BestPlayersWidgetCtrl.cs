namespace Quillmoor.Competitions.Boards;

/// <param name="Stat">What is ranked.</param>
public sealed record BestPlayersWidgetOptions(string Stat) : WidgetItemOptions;

/// <summary>The best of a board for a side panel, and the player's own place above them.</summary>
public sealed class BestPlayersWidgetCtrl : WidgetItemCtrl<BestPlayersWidgetOptions>
{
    [Part] readonly EnhancedLeaderboardItemCtrl _viewerLeaderboardItem = null!;
    [Part] readonly DataListCtrl _list = null!;

    readonly BoardPages _pages = new();
    bool _isFilled;

    protected override void OnCreated()
    {
        _pages.OnOwnPlace += own =>
        {
            if (IsDestroyed) return;
            _viewerLeaderboardItem.IsVisible = own is not null;
            if (own is not null) _viewerLeaderboardItem.SetOptions(new EnhancedLeaderboardItemOptions(own, 0));
        };
        _pages.OnPage += rows =>
        {
            _isFilled = true;
            if (IsDestroyed) return;
            _list.RenderItems(new DataListOptions
            {
                items = [.. rows.Select(row => new EnhancedLeaderboardItemOptions(row, 0))],
                componentTemplate = R.data.leaderboard.EnhancedLeaderboardItem,
            });
        };
        Follow(SharedState.AskAgain, _Open);
        Follow(Main.instance?.Second, () =>
        {
            if (!_isFilled) _pages.LoadNext(); // the first time it failed
        });
    }

    protected override void _SetOptions(BestPlayersWidgetOptions options) => _Open();

    void _Open() => _pages.Open(new BoardQuery(Options!.Stat));
}
