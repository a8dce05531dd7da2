using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Pictures;

/// <summary>A player's face in the frame that he has chosen. Its width is that of the face; the frame reaches beyond it.</summary>
public sealed class FramedAvatar : Panel
{
    readonly Avatar _face = new();
    readonly ImageItemCtrl _frame = new() { IsHitTestVisible = false };

    public FramedAvatar()
    {
        ClipToBounds = false;
        Children.AddRange([_face, _frame]);
    }

    public void ShowPlayer(UserBase player)
    {
        _face.ShowPlayer(player);
        ShowFrame(player.info.avatarFrameHash);
    }

    /// <inheritdoc cref="Avatar.ShowPicture"/>
    public void ShowPicture(string userId, string? url) => _face.ShowPicture(userId, url);

    /// <summary>Shows a frame such as "item:12"; "" is the plain one.</summary>
    public void ShowFrame(string avatarFrameHash)
    {
        _frame.SetUrl(Util.GetFrameUrlFromAvatarFrameHash(avatarFrameHash), assignEmptyWhileLoading: false);
        Pose.Of(_frame).Scale = Util.GetAvatarFrameScale(avatarFrameHash);
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == WidthProperty) _face.Width = _frame.Width = _frame.Height = Width;
    }
}
