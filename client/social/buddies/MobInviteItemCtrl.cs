using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

/// <param name="user">Who would like to be a buddy.</param>
/// <param name="sentAt">Since when.</param>
public sealed record MobInviteItemOptions(UserBase user, long sentAt)
{
    /// <summary>What the player has answered; null until then.</summary>
    public bool? isWelcome { get; set; }

    /// <summary>Null when the player isn't known here.</summary>
    public static MobInviteItemOptions? Read(JsonObject request) =>
        UserStore.instance.GetUser(request.Text("uid", "")) is { } user ? new(user, request.Long("t", 0)) : null;
}

/// <summary>Somebody who would like to be a buddy.</summary>
public sealed class MobInviteItemCtrl : DataListItemCtrl<MobInviteItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _acceptButton = null!;
    [Part] readonly Button _deleteButton = null!;

    MobInviteItemOptions? _item;

    protected override void OnCreated()
    {
        _acceptButton.Click += (_, _) => Run(() => _Answer(_item!, true));
        _deleteButton.Click += (_, _) => Run(() => _Answer(_item!, false));
    }

    protected override void _SetOptions(MobInviteItemOptions item)
    {
        _item = item;
        _player.Show(item.user, Term("buddy/invited_ago", ("time", Util.TimeAgo(item.sentAt))));
        _player.ShowDone(item.isWelcome switch { true => Term("buddy/now_buddies"), false => Term("buddy/invite_deleted"), null => null });
        _acceptButton.IsEnabled = _deleteButton.IsEnabled = true;
    }

    async Task _Answer(MobInviteItemOptions item, bool isWelcome)
    {
        _acceptButton.IsEnabled = _deleteButton.IsEnabled = false;
        if (await BuddyList.AnswerAsync(item.user, isWelcome).WaitAsync(Life)) item.isWelcome = isWelcome;
        if (_item == item) _SetOptions(item);
    }
}
