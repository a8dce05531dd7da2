using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Social.Buddies;

/// <summary>A player in the list of buddies.</summary>
/// <param name="user">The player; the signed-in one stands among the others.</param>
/// <param name="tabSelected">What the list is sorted by.</param>
public sealed record MobItemOptions(UserBase user, string tabSelected);

public sealed class MobItemCtrl : DataListItemCtrl<MobItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _inviteButton = null!;
    [Part] readonly Button _deleteButton = null!;

    MobItemOptions? _item;

    protected override void OnCreated()
    {
        _joinButton.Click += (_, _) => Whereabouts.Join(_item!.user);
        _inviteButton.Click += (_, _) => Run(() => _Invite(_item!));
        _deleteButton.Click += (_, _) => Run(() => _Remove(_item!.user));
    }

    protected override void _SetOptions(MobItemOptions item)
    {
        _item = item;
        ShowPlayer();
    }

    /// <summary>Shows him as he is now.</summary>
    public void ShowPlayer()
    {
        if (_item is not { } item) return;
        var isOwn = item.user.userId == User.instance.userId;
        _player.Show(item.user, BuddyOrder.Describe(item.user, item.tabSelected));
        _player.ShowRank(GetOptions()!.index + 1);
        _player.ShowDone(!isOwn && BuddyList.IsCalled(item.user) ? Term("privatetable/invited_text") : null);
        var isWithUs = PokerRoomCtrl.instance?.IsPlayerOnTable(item.user.userId) == true;
        _inviteButton.IsVisible = !isOwn && !isWithUs && item.user.info.onlineState > 0 && _IsSeated;
        _joinButton.IsVisible = !isOwn && !isWithUs && !_inviteButton.IsVisible && Whereabouts.TableOf(item.user) is not null;
        _deleteButton.IsVisible = !isOwn;
    }

    /// <summary>The player sits at a table himself: others can come there.</summary>
    static bool _IsSeated => PokerRoomCtrl.instance is { room.data.seats.viewerSeatId: >= 0 };

    async Task _Invite(MobItemOptions item)
    {
        _player.ShowDone(Term("privatetable/invited_text"));
        await BuddyList.CallToTableAsync(this, item.user);
        if (_item == item) ShowPlayer();
    }

    /// <summary>The row may show somebody else by the time of the answer: the list is drawn anew then.</summary>
    async Task _Remove(UserBase buddy)
    {
        var message = Term("confirm/remove_from_buddies_confirm", ("0", RichText.Escape(buddy.info.name)));
        if (await this.Confirm(Term("confirm/remove_from_buddies"), message, Term("buddy/remove"), isLoss: true))
            await BuddyList.RemoveAsync(buddy);
    }
}
