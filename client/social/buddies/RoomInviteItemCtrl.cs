/*
 * Shows one player as a row with a button that calls him to the open table, and marks the row once
 * BuddyList.CallToTableAsync reports success.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

/// <summary>A player who can be called to the table that is open.</summary>
public sealed class RoomInviteItemCtrl : DataListItemCtrl<UserBase>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _sendInviteButton = null!;

    protected override void OnCreated() => _sendInviteButton.Click += (_, _) => Run(() => _Invite(Item!));

    protected override void _SetOptions(UserBase user)
    {
        _player.Show(user, Whereabouts.Describe(user));
        _player.ShowDone(null);
        _sendInviteButton.IsEnabled = true;
    }

    async Task _Invite(UserBase user)
    {
        _sendInviteButton.IsEnabled = false;
        var isCalled = await BuddyList.CallToTableAsync(this, user);
        // The row may show another player by now; _SetOptions has then set button and mark for
        // him, and this late answer must not change them.
        if (Item != user) return;
        _sendInviteButton.IsEnabled = true;
        if (isCalled) _player.ShowDone(Term("privatetable/invited_text"));
    }
}
