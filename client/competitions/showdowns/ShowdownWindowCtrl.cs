/*
 * Shows one showdown in a window with its top panel, its first three prizes and three tabs.
 * _SetOptions looks the showdown up by id, makes it the current one, hands the id to the panels,
 * picks a tab and subscribes _Render to changes. Tab choices run through SelectionChanged to
 * _FillTab, which shows either the players or the shared feed list. Fresh data is fetched last, so
 * the window first draws what ShowdownManager already holds.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownWindowOptions : ClosableWindowOptions
{
    public string showdownId { get; init; } = "";

    /// <summary>"players", "events" or "chat".</summary>
    public string subTab { get; init; } = "players";
}

/// <summary>The page of one showdown: what can be won, who plays, and the way in.</summary>
public sealed class ShowdownWindowCtrl : ClosableWindowCtrl<ShowdownWindowOptions>
{
    static readonly string[] _subTabs = ["players", "events", "chat"];

    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly TextBlock _statusHeading = null!;
    [Part] readonly ShowdownTopPanelCtrl _topPanel = null!;
    [Part] readonly Control _playersPlace = null!;
    [Part] readonly ShowdownPlayerClusterCtrl _players = null!;
    [Part] readonly Control _feedPlace = null!;
    [Part] readonly WidgetItemWidgetListCtrl _feed = null!;
    [Part] readonly TextBlock _firstPrize = null!;
    [Part] readonly TextBlock _secondPrize = null!;
    [Part] readonly TextBlock _thirdPrize = null!;

    /// <summary>The open showdown window, or null.</summary>
    public static ShowdownWindowCtrl? instance => Shown<ShowdownWindowCtrl>();

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownId);

    public string GetShowdownId() => _Showdown?.showdownId ?? "";

    /// <summary>
    /// An unknown name gives -1 from IndexOf, which Max lifts to 0, the players tab. The tab's
    /// content follows from SelectionChanged, not from here.
    /// </summary>
    public void ShowTab(string subTab) => _tabs.SelectedIndex = Math.Max(0, Array.IndexOf(_subTabs, subTab));

    protected override void OnCreated()
    {
        base.OnCreated();
        _tabs.SelectionChanged += (_, _) => _FillTab(_subTabs[_tabs.SelectedIndex]);
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("SHOWDOWN_INFO");
    }

    protected override void _SetOptions(ShowdownWindowOptions options)
    {
        // Nothing is followed or drawn for an unknown showdown, and _Render relies on this check
        // when it reads _Showdown without a null test.
        if (_Showdown is not { } showdown) return;
        ShowdownManager.instance.SetCurrentShowdown(showdown);
        _topPanel.SetOptions(new ShowdownTopPanelCtrlOptions { showdownId = showdown.showdownId });
        _players.SetOptions(new ShowdownPlayerClusterOptions(showdown.showdownId));
        ShowTab(showdown.ShowdownInfo.IsEmpty ? "events" : options.subTab); // no players to show yet
        Follow(showdown.Changed, _Render);
        // The time text has to count down while the showdown is open. One that is already closed
        // here is redrawn through Changed alone.
        if (showdown.IsOpen()) Follow(Main.instance?.Second, _Render);
        _Render();
        // The reply can arrive after the window is gone, hence the IsDestroyed test before the
        // players are touched.
        ShowdownManager.instance.FetchShowdownData(showdown.showdownId, _ =>
        {
            if (!IsDestroyed) _players.ShowLatest(); // until then the lobby knows only some of them
        });
    }

    void _FillTab(string subTab)
    {
        _playersPlace.IsVisible = subTab == "players";
        _feedPlace.IsVisible = !_playersPlace.IsVisible;
        // Events and talk share this one list. On the players tab it is hidden and gets no
        // widgets.
        _feed.SetOptions(new WidgetItemWidgetListOptions
        {
            widgets = subTab switch
            {
                "events" => UIController.EventsOf(FeedTypes.ShowdownEvents, GetShowdownId()),
                "chat" => UIController.TalkOf(FeedTypes.ShowdownComments, GetShowdownId()),
                _ => [],
            },
        });
    }

    void _Render()
    {
        var showdown = _Showdown!;
        _statusHeading.Text = showdown.GetTimeStats(User.instance.userId, false);
        TextBlock[] prizes = [_firstPrize, _secondPrize, _thirdPrize];
        foreach (var (index, prize) in prizes.Index()) prize.Text = showdown.GetPrizeStats(index + 1);
    }
}
