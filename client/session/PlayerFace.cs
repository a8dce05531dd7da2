using Avalonia.Media;

namespace Quillmoor.Session;

/// <summary>The picture of the player whom a view shows, from the server.</summary>
/// <param name="show">Gets the picture, or null as long as there is none.</param>
public sealed class PlayerFace(Action<IImage?> show)
{
    const int DrawnFaces = 46;

    /// <summary>The number of a drawn face for a player without a picture; always the same for him.</summary>
    public static int DrawnFaceOf(string? userId) =>
        (userId ?? "").Aggregate(7, (number, letter) => (number * 31 + letter) % 9973) % DrawnFaces + 1;

    string _url = "";

    /// <summary>Fetches the picture when it is another one than before. One that comes after the next was asked for is dropped.</summary>
    public void Show(UserBase? user) => Show(user?.info.thumbUrl);

    /// <inheritdoc cref="Show(UserBase?)"/>
    public void Show(string? address)
    {
        var url = address ?? "";
        if (url == _url) return;
        _url = url;
        show(null);
        if (url.Length == 0) return;
        Assets.GetTexture(url, reply =>
        {
            if (url == _url) show(reply.texture?.texture);
        });
    }
}
