using System.Threading.Channels;
using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;
using Avalonia.Threading;

namespace Quillmoor.Dealer;

/// <summary>Draws the dealer into bitmaps on a thread of its own, so that nobody waits for him.</summary>
sealed class DealerPainter : IDisposable
{
    // only the latest pose is worth drawing
    readonly Channel<(PixelSize Size, float Pose)> _wanted = Channel.CreateBounded<(PixelSize, float)>(new BoundedChannelOptions(1) { FullMode = BoundedChannelFullMode.DropOldest });
    readonly Action<WriteableBitmap> _show;
    bool _isOver;

    /// <param name="show">Gets each picture on the UI thread, its bottom row first. It may be the last one with new content.</param>
    public DealerPainter(Action<WriteableBitmap> show)
    {
        _show = show;

        // the process must not end while OpenGL draws: that is why it waits for this thread
        new Thread(_Work) { Name = "Dealer", IsBackground = false }.Start();
    }

    public void Paint(PixelSize size, float pose) => _wanted.Writer.TryWrite((size, pose));

    public void Dispose()
    {
        _isOver = true;
        _wanted.Writer.TryComplete();
    }

    void _Work()
    {
        try
        {
            using var gl = OffscreenGl.TryCreate();
            if (gl is null) return;
            using var renderer = new DealerRenderer(gl.Api, isEmbedded: false);
            WriteableBitmap? picture = null;
            while (_WaitForWanted() is var (size, pose))
            {
                if (picture?.PixelSize != size) picture = new WriteableBitmap(size, new Vector(96, 96), PixelFormats.Rgba8888, AlphaFormat.Premul);
                renderer.Draw(gl.Prepare((uint)size.Width, (uint)size.Height), (uint)size.Width, (uint)size.Height, pose);
                using (var pixels = picture.Lock()) gl.CopyTo(pixels.Address, pixels.RowBytes);
                _Show(picture);
            }
        }
        catch (Exception e)
        {
            Util.LogError($"The dealer can't be drawn: {e}");
        }
    }

    /// <summary>Null when the painter is no longer needed.</summary>
    (PixelSize, float)? _WaitForWanted() =>
        _wanted.Reader.WaitToReadAsync().AsTask().GetAwaiter().GetResult() && _wanted.Reader.TryRead(out var wanted) ? wanted : null;

    void _Show(WriteableBitmap picture) => Dispatcher.UIThread.Post(() =>
    {
        if (!_isOver) _show(picture);
    });
}
