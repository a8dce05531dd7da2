using Avalonia.Media.Imaging;

namespace Quillmoor.Shell;

/// <summary>A picture and where it came from.</summary>
public sealed class TextureAsset
{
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

    /// <summary>Reads a picture file; any thread may do it.</summary>
    /// <exception cref="Exception">The file is damaged or of another kind.</exception>
    public static TextureAsset Decode(byte[] file, string url) => new(new Bitmap(new MemoryStream(file)), url);
}
