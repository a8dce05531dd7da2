using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

/// <summary>A player in the list of buddies.</summary>
/// <param name="user">The player; the signed-in one stands among the others.</param>
/// <param name="tabSelected">What the list is sorted by.</param>
public sealed record MobItemOptions(UserBase user, string tabSelected);

public sealed class MobItemCtrl : DataListItemCtrl<MobItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _deleteButton = null!;

    protected override void OnCreated() => _deleteButton.Click += (_, _) => Run(() => _Remove(Item!.user));

    protected override void _SetOptions(MobItemOptions item)
    {
        _player.Show(item.user, BuddyOrder.Describe(item.user, item.tabSelected));
        _player.ShowRank(GetOptions()!.index + 1);
        _deleteButton.IsVisible = item.user.userId != User.instance.userId;
    }

    /// <summary>The row may show somebody else by the time of the answer: the list is drawn anew then.</summary>
    async Task _Remove(UserBase buddy)
    {
        var message = Term("confirm/remove_from_buddies_confirm", ("0", RichText.Escape(buddy.info.name)));
        if (await this.Confirm(Term("confirm/remove_from_buddies"), message, Term("buddy/remove"), isLoss: true))
            await BuddyList.RemoveAsync(buddy);
    }
}
