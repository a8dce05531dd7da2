/*
 * Shows the buddies, with the player among them, in a chosen order, and the open requests in a
 * list of their own. _Load fetches both and _ShowAll draws them, while picking a tab only calls
 * _Sort on the players already held. BuddyList.Changed and SharedState.AskAgain load again and
 * keep the chosen order.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobListWidgetOptions : WidgetItemOptions
{
    /// <summary>The order at first.</summary>
    public string tabSelected { get; init; } = BuddyOrder.Name;
}

/// <summary>All buddies, and the player among them, in the order that he picks.</summary>
public sealed class MobListWidgetCtrl : WidgetItemCtrl<MobListWidgetOptions>
{
    /// <summary>
    /// The ids are BuddyOrder's constants, so the id of a pressed tab can go to BuddyOrder.Sort as
    /// it is.
    /// </summary>
    static readonly (string Id, string Term)[] _orders =
    [
        (BuddyOrder.Name, "buddy/name_title"), (BuddyOrder.Active, "buddy/active_title"), (BuddyOrder.Wins, "buddy/wins_title"),
        (BuddyOrder.BiggestWin, "buddy/big_win_title"), (BuddyOrder.Level, "buddy/level_title"),
    ];

    [Part] readonly ButtonSetCtrl _tabsWidget = null!;
    [Part] readonly Control _requestsPanel = null!;
    [Part] readonly DataListCtrl _requests = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Control _nobody = null!;
    [Part] readonly Button _inviteButton = null!;

    /// <summary>
    /// Lives as long as the widget: a load feeds it through Update and doesn't replace it.
    /// </summary>
    readonly RequestList _asked = new();
    IReadOnlyList<UserBase>? _players;
    string _order = BuddyOrder.Name;

    protected override void OnCreated()
    {
        _tabsWidget.OnButtonSelect += (_, tab) => _Sort(tab.buttonId!);
        _inviteButton.Click += (_, _) => Up<PokerBuddiesWindowCtrl>()?.ShowTab("invite");
        Follow(BuddyList.Changed, () => Run(_Load));
        Follow(SharedState.AskAgain, () => Run(_Load));
    }

    protected override void _SetOptions(MobListWidgetOptions options)
    {
        // Set before the tabs are built, because the selected one is found by comparing with it.
        _order = options.tabSelected;
        _tabsWidget.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_Small,
            defferedInit = false,
            defferedRefresh = false,
            buttons = [.. _orders.Select(order => new ButtonSetButtonOptions
            {
                buttonId = order.Id, text = Term(order.Term), selected = order.Id == _order,
            })],
        });
        Run(_Load);
    }

    async Task _Load()
    {
        // If either list is missing nothing is touched, so the rows of the last good load stay.
        if (await BuddyList.LoadAllAsync(this) is not ({ } buddies, { } requests)) return;
        _asked.Update(requests);
        // The player is added to every load, so the list is never empty; _ShowAll takes a single
        // entry to mean that he has no buddies.
        _players = [.. buddies, User.instance];
        _ShowAll();
    }

    /// <summary>Requests push the buddies down, and a new buddy comes between the others.</summary>
    void _ShowAll()
    {
        _requestsPanel.IsVisible = _asked.Rows.Count > 0;
        _nobody.IsVisible = _players is [_] && _asked.Rows.Count == 0;
        _Sort(_order);
        _requests.RenderItems(new DataListOptions { itemsList = _asked.Rows, componentTemplate = R.data.coreComponents.RequestItem });
    }

    void _Sort(string order)
    {
        _order = order;
        // A tab can be picked before the first load is done. Its order is remembered, and _ShowAll
        // sorts by it later.
        if (_players is null) return;
        // Each row is given the order too, since what it says about the player depends on it.
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. BuddyOrder.Sort(_players, order).Select(player => new MobItemOptions(player, order))],
            componentTemplate = R.data.mob.MobItem,
        });
    }
}
