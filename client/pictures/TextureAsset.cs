using Avalonia.Media.Imaging;
using SkiaSharp;

namespace Quillmoor.Pictures;

/// <summary>A picture and where it came from.</summary>
public sealed class TextureAsset
{
    const long MostPoints = 16_000_000; // 64 MB in memory

    static int _textureCounter;

    readonly long _bytes;

    public TextureAsset(Bitmap texture, string url)
    {
        this.texture = texture;
        this.url = url;
        textureId = Interlocked.Increment(ref _textureCounter);

        // the pixels lie outside the managed memory, and nobody would collect them in time
        _bytes = 4L * texture.PixelSize.Width * texture.PixelSize.Height;
        if (_bytes > 0) GC.AddMemoryPressure(_bytes);
    }

    ~TextureAsset()
    {
        if (_bytes > 0) GC.RemoveMemoryPressure(_bytes);
    }

    public string url { get; }

    public Bitmap texture { get; }

    public int textureId { get; }

    /// <summary>Reads a picture file; any thread may do it. It is measured first: a small file can hold a huge picture.</summary>
    /// <exception cref="Exception">The file is damaged, of another kind or too large.</exception>
    public static TextureAsset Decode(byte[] file, string url)
    {
        using (var codec = SKCodec.Create(new MemoryStream(file)))
        {
            if (codec is null || (long)codec.Info.Width * codec.Info.Height > MostPoints)
                throw new InvalidDataException("This is no picture, or too large a one.");
        }
        return new(new Bitmap(new MemoryStream(file)), url);
    }
}
