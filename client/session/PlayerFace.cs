using Avalonia.Media;

namespace Quillmoor.Session;

/// <summary>The picture of a player, from the server.</summary>
public static class PlayerFace
{
    /// <summary>Hands the picture over now or when it has been loaded; null at once for a player without one.</summary>
    public static void Show(UserBase? user, Action<IImage?> show)
    {
        if (string.IsNullOrEmpty(user?.info.thumbUrl))
            show(null);
        else
            Assets.GetTexture(user.info.thumbUrl, reply => show(reply.texture?.texture));
    }
}
