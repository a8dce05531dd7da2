/*
 * Builds the list of players who can be called to the table. Setting the options starts _Load,
 * which fetches buddies and then suggestions, merges and filters them, and renders the rest as
 * RoomInviteItem rows.
 */
using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Social.Buddies;

public sealed record RoomInviteWidgetOptions : WidgetItemOptions;

/// <summary>Who could take a free seat at the table: buddies who are online, and players whom the viewer has met.</summary>
public sealed class RoomInviteWidgetCtrl : WidgetItemCtrl<RoomInviteWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Control _nobody = null!;
    [Part] readonly Button _buddiesButton = null!;

    protected override void OnCreated() => _buddiesButton.Click += (_, _) => UIController.ShowBuddiesWindow("buddies");

    protected override void _SetOptions(RoomInviteWidgetOptions options) => Run(_Load);

    async Task _Load()
    {
        if (await BuddyList.LoadAsync(this) is not { } buddies) return;
        var met = await BuddySuggestions.LoadAsync();
        // Buddies come first, so Distinct keeps somebody who is in both groups at his place among
        // them. Comparing with true lets everybody who is online pass when no table is open,
        // because null differs from true.
        UserBase[] players = [.. BuddyOrder.Sort(buddies, BuddyOrder.Name).Concat(met.Select(suggestion => suggestion.User)).Distinct()
            .Where(player => player.info.onlineState > 0 && PokerRoomCtrl.instance?.IsPlayerOnTable(player.userId) != true)];
        _nobody.IsVisible = players.Length == 0;
        _list.RenderItems(new DataListOptions { itemsList = players, componentTemplate = R.data.mob.RoomInviteItem });
    }
}
