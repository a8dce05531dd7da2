using Avalonia.Media;

namespace Quillmoor.Ui.Pictures;

/// <summary>Where the image widgets get their pictures from: the media cache, or a test.</summary>
static class Textures
{
    /// <summary>Gets an address and calls back with its picture, or with none.</summary>
    public static Action<string, Action<IImage?>> Load { get; set; } = (url, callback) =>
        Assets.GetTexture(url, response => callback(response.texture?.texture));

    /// <summary>Keeps the picture of an address on the disk and calls back, whether that worked or not.</summary>
    public static Action<string, Action> Preload { get; set; } = (url, callback) =>
        Assets.PreloadAsset(url, _ => callback());

    /// <summary>Frees the memory of a picture.</summary>
    public static Action<string> Unload { get; set; } = Assets.RemoveFromCache;
}
