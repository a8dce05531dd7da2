using Avalonia.Controls;

namespace Quillmoor.Profile;

/// <summary>Likes a player, or no longer; on the own profile it shows who likes us.</summary>
public sealed class LikeButtonCtrl : BaseComponent
{
    const double SecondsAfterUnlike = 5;

    [Part] readonly Button _likeButton = null!;
    [Part] readonly TextBlock _text = null!;

    UserBase? _user;
    bool _isAsking;

    public void Init(UserBase user)
    {
        _user = user;
        IsVisible = !user.IsNPC() && !user.info.deleted;
        _Refresh();
    }

    public void OnClickLikeButton()
    {
        if (_user is not { } user || _isAsking) return; // the second press of a double click says nothing new
        if (user.userId == User.instance.userId)
        {
            UIController.ShowLikesWindow();
            return;
        }
        _isAsking = true;
        if (User.instance.profileLikes.IsLiked(user.userId)) Run(() => _Unlike(user.userId));
        else User.instance.profileLikes.Like(user.userId, _ => _ShowAnswer());
    }

    protected override void OnCreated() => _likeButton.Click += (_, _) => OnClickLikeButton();

    async Task _Unlike(string userId)
    {
        var answer = new TaskCompletionSource<bool>();
        User.instance.profileLikes.Unlike(userId, answer.SetResult);
        var isDone = await answer.Task.WaitAsync(Life);
        _ShowAnswer();
        if (!isDone) return;

        // each button waits for itself: another one may show the same player
        _likeButton.IsEnabled = false;
        await Wait(SecondsAfterUnlike);
        _likeButton.IsEnabled = true;
    }

    void _ShowAnswer()
    {
        _isAsking = false;
        _Refresh();
    }

    void _Refresh()
    {
        if (IsDestroyed || _user is not { } user) return;
        PseudoClasses.Set(":selected", User.instance.profileLikes.IsLiked(user.userId));
        _text.Text = Util.FormatNumber(user.stats.likesCount);
    }
}
