using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Media;

namespace Quillmoor.Ui.Pictures;

/// <summary>A player's face. With a level it shows the ring that fills up to the next one.</summary>
public sealed class Avatar : TemplatedControl
{
    public static readonly StyledProperty<int> FaceProperty = AvaloniaProperty.Register<Avatar, int>(nameof(Face));
    public static readonly StyledProperty<IImage?> PictureProperty = AvaloniaProperty.Register<Avatar, IImage?>(nameof(Picture));
    public static readonly StyledProperty<string?> LevelProperty = AvaloniaProperty.Register<Avatar, string?>(nameof(Level));
    public static readonly StyledProperty<double> ProgressProperty = AvaloniaProperty.Register<Avatar, double>(nameof(Progress));
    public static readonly StyledProperty<bool> IsOnlineProperty = AvaloniaProperty.Register<Avatar, bool>(nameof(IsOnline));

    readonly PlayerFace _face;

    public Avatar() => _face = new PlayerFace(picture => Picture = picture);

    public int Face
    {
        get => GetValue(FaceProperty);
        set => SetValue(FaceProperty, value);
    }

    /// <summary>The player's own picture; without one the drawn face is shown.</summary>
    public IImage? Picture
    {
        get => GetValue(PictureProperty);
        set => SetValue(PictureProperty, value);
    }

    public string? Level
    {
        get => GetValue(LevelProperty);
        set => SetValue(LevelProperty, value);
    }

    /// <summary>The way to the next level, from 0 to 1.</summary>
    public double Progress
    {
        get => GetValue(ProgressProperty);
        set => SetValue(ProgressProperty, value);
    }

    public bool IsOnline
    {
        get => GetValue(IsOnlineProperty);
        set => SetValue(IsOnlineProperty, value);
    }

    /// <summary>Shows a player's own picture, and a drawn face until it is there.</summary>
    public void ShowPlayer(UserBase player) => ShowPicture(player.userId, player.info.thumbUrl);

    /// <summary>The same for one who may have left before anybody knew him: his face is drawn then.</summary>
    public void ShowPlayer(string? userId) => ShowPicture(userId, UserStore.instance.GetUser(userId)?.info.thumbUrl);

    /// <summary>Shows a picture that the player has not, or not yet.</summary>
    public void ShowPicture(string? userId, string? url)
    {
        Face = PlayerFace.DrawnFaceOf(userId);
        _face.Show(url);
    }
}
