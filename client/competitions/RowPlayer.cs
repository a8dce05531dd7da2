using Avalonia.Controls;

namespace Quillmoor.Competitions;

/// <summary>
/// The face, and the name if there is room, of somebody who stands on a step or in a ticker. Both are used again: the one who stood there before is gone at once, and the
/// new one appears as soon as he is known, unless the place shows somebody else by then.
/// </summary>
sealed class RowPlayer(BaseComponent row, Avatar face, TextBlock? name = null)
{
    string _userId = "";

    /// <summary>The player, as far as he is known.</summary>
    public UserBase? User { get; private set; }

    /// <summary>Something else stands there now: he doesn't appear any more.</summary>
    public void Forget() => (_userId, User) = ("", null);

    public void Show(string userId)
    {
        if (_userId == userId && User is not null) return;
        (_userId, User) = (userId, null);
        face.ShowPlayer(new UserBase { userId = userId }); // a drawn face
        if (name is not null) RichText.Show(name, "");
        UserStore.instance.GetOrFetchUser(userId, user =>
        {
            if (user is null || _userId != userId || row.IsDestroyed) return;
            User = user;
            face.ShowPlayer(user);
            if (name is null) return;
            var isOwn = userId == Session.User.instance.userId;
            RichText.Show(name, isOwn ? Term("common/you") : RichText.Escape(user.info.name));
        });
    }
}
