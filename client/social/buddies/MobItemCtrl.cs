using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

/// <summary>A player in the list of buddies.</summary>
/// <param name="user">The player; the signed-in one stands among the others.</param>
/// <param name="tabSelected">What the list is sorted by.</param>
public sealed record MobItemOptions(UserBase user, string tabSelected);

public sealed class MobItemCtrl : DataListItemCtrl<MobItemOptions>
{
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _info = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _deleteButton = null!;

    UserBase? _user;

    protected override void OnCreated()
    {
        _joinButton.Click += (_, _) => Whereabouts.Join(_user!);
        _deleteButton.Click += (_, _) => Run(() => _Remove(_user!));
    }

    protected override void _SetOptions(MobItemOptions item)
    {
        var isOwn = item.user.userId == User.instance.userId;
        _user = item.user;
        _row.Classes.Set("own", isOwn);
        _rank.Text = $"{GetOptions()!.index + 1}";
        _thumb.ShowPlayer(item.user);
        _thumb.IsOnline = !isOwn && item.user.info.onlineState > 0;
        RichText.Show(_name, $"{RichText.Escape(item.user.info.name)} {item.user.info.countryFlagEmoji}");
        _info.Text = isOwn && item.tabSelected is BuddyOrder.Name or BuddyOrder.Active ? Util.Term("common/you") : BuddyOrder.Describe(item.user, item.tabSelected);
        _joinButton.IsVisible = !isOwn && Whereabouts.TableOf(item.user) is not null;
        _deleteButton.IsVisible = !isOwn;
    }

    /// <summary>The row may show somebody else by the time of the answer: the list is drawn anew then.</summary>
    async Task _Remove(UserBase buddy)
    {
        var message = Util.Term("confirm/remove_from_buddies_confirm", ("0", RichText.Escape(buddy.info.name)));
        if (await UIController.Ask(Util.Term("confirm/remove_from_buddies"), message, Util.Term("confirm/yes_continue_text")).WaitAsync(Life))
            await BuddyList.RemoveAsync(this, buddy);
    }
}
