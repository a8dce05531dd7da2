using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;

namespace Quillmoor.Pictures;

// Pictures cut to a disc. Each is made once, off the UI thread.
partial class Assets
{
    static readonly Dictionary<int, Task<TextureAsset>> _roundedTextures = [];

    /// <summary>Calls back with the picture of an address as a disc, or not at all when there is no such picture.</summary>
    public static void GetRoundedTexture(string? url, Action<TextureAsset> callback) => GetTexture(url, response =>
    {
        if (response.texture is { } source) GetRoundedTexture(source, callback);
    });

    public static void GetRoundedTexture(TextureAsset source, Action<TextureAsset> callback)
    {
        if (!_roundedTextures.TryGetValue(source.textureId, out var rounded))
            _roundedTextures[source.textureId] = rounded = Task.Run(() => CutRound(source));
        MainSteps.Run(async life => callback(await rounded.WaitAsync(life)));
    }

    /// <summary>Keeps what lies within the largest circle around the middle.</summary>
    internal static TextureAsset CutRound(TextureAsset source)
    {
        var (size, stride) = (source.texture.PixelSize, source.texture.PixelSize.Width * 4);
        var format = source.texture.Format ?? PixelFormat.Bgra8888;
        var pixels = new uint[size.Width * size.Height];
        var pin = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            var memory = pin.AddrOfPinnedObject();
            source.texture.CopyPixels(new PixelRect(size), memory, pixels.Length * 4, stride);
            var (x, y, radius) = (size.Width / 2.0, size.Height / 2.0, Math.Min(size.Width, size.Height) / 2.0);
            for (var i = 0; i < pixels.Length; i++)
            {
                var (right, down) = (i % size.Width - x, i / size.Width - y);
                if (right * right + down * down >= radius * radius) pixels[i] = 0;
            }
            var disc = new Bitmap(format, AlphaFormat.Premul, memory, size, new Vector(96, 96), stride);
            return new TextureAsset(disc, source.url + "_anti_aliased");
        }
        finally
        {
            pin.Free();
        }
    }
}
