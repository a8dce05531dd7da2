using Avalonia.Controls;

namespace Quillmoor.Competitions;

/// <summary>
/// The face, and the name if there is room, of somebody who stands on a step or in a ticker. Both are used again: the one who
/// stood there before is gone at once, and the new one appears as soon as he is known, unless the place shows somebody else by
/// then. He changes there when he changes.
/// </summary>
sealed class RowPlayer
{
    readonly BaseComponent _row;
    readonly Avatar _face;
    readonly TextBlock? _name;

    string _userId = "";

    public RowPlayer(BaseComponent row, Avatar face, TextBlock? name = null)
    {
        (_row, _face, _name) = (row, face, name);
        row.WhenDestroyed(Forget);
    }

    /// <summary>The player, as far as he is known.</summary>
    public UserBase? User { get; private set; }

    /// <summary>Something else stands there now: he doesn't appear any more.</summary>
    public void Forget()
    {
        User?.Changed.Leave(_Draw);
        (_userId, User) = ("", null);
    }

    public void Show(string userId)
    {
        if (_userId == userId && User is not null) return;
        Forget();
        _userId = userId;
        _face.ShowPlayer(new UserBase { userId = userId }); // a drawn face
        if (_name is not null) RichText.Show(_name, "");
        UserStore.instance.GetOrFetchUser(userId, user =>
        {
            if (user is null || _userId != userId || User == user || _row.IsDestroyed) return;
            User = user;
            user.Changed.Listen(_Draw);
            _Draw();
        });
    }

    void _Draw()
    {
        _face.ShowPlayer(User!);
        if (_name is null) return;
        var isOwn = _userId == Session.User.instance.userId;
        RichText.Show(_name, isOwn ? Term("common/you") : RichText.Escape(User!.info.name));
    }
}
