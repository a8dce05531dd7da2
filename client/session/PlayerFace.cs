using Avalonia.Media;

namespace Quillmoor.Session;

/// <summary>The picture of a player, from the server.</summary>
public static class PlayerFace
{
    const int DrawnFaces = 46;

    /// <summary>The number of a drawn face for a player without a picture; always the same for him.</summary>
    public static int DrawnFaceOf(string? userId) => (userId ?? "").Aggregate(7, (number, letter) => (number * 31 + letter) % 9973) % DrawnFaces + 1;

    /// <summary>Hands the picture over now or when it has been loaded; null at once for a player without one.</summary>
    public static void Show(UserBase? user, Action<IImage?> show)
    {
        if (string.IsNullOrEmpty(user?.info.thumbUrl))
            show(null);
        else
            Assets.GetTexture(user.info.thumbUrl, reply => show(reply.texture?.texture));
    }
}
