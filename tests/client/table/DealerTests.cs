using System.Runtime.InteropServices;
using Avalonia;
using Quillmoor.Dealer;

namespace Quillmoor.Tests.Table;

public class DealerTests
{
    static readonly PixelSize _size = new(200, 225);

    [AvaloniaFact]
    public void Without_opengl_the_dealer_is_painted_and_moves()
    {
        var painter = new DealerPainter();
        var standing = _Paint(painter, seconds: 0);

        Assert.Equal(0, standing[0]); // nobody in the corner
        Assert.InRange(standing.Count(pixel => pixel >>> 24 == 255), 0.3 * standing.Length, 0.8 * standing.Length);
        Assert.InRange(standing.Zip(_Paint(painter, seconds: 0.5f)).Count(pixels => pixels.First != pixels.Second), 0.01 * standing.Length, 0.8 * standing.Length);
    }

    static int[] _Paint(DealerPainter painter, float seconds)
    {
        using var pixels = painter.Paint(_size, seconds).Lock();
        var copy = new int[_size.Width * _size.Height];
        Marshal.Copy(pixels.Address, copy, 0, copy.Length);
        return copy;
    }
}
