/*
 * Paints a DealerPicture into a bitmap on the processor, with a depth for each sample to decide
 * what is in front. Paint sets the number of samples, clears the buffers, moves and lights the
 * vertices, fills the triangles and at last copies the samples into the bitmap; each step needs
 * what the one before has left in the fields. Buffers and bitmap are kept between calls, so a
 * painter works on one picture at a time, and the bitmap it returned changes with the next Paint
 * of the same size.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;

namespace Quillmoor.Dealer;

/// <summary>
/// Draws the dealer without OpenGL, in the light of <see cref="DealerRenderer"/>. Without a graphics card OpenGL would do
/// no better, but bring a compiler of 100 MB along.
/// </summary>
sealed class DealerPainter
{
    /// <summary>
    /// Directions towards the lights, of length 1, so that a dot product with a normal is the
    /// cosine between them.
    /// </summary>
    static readonly Vector3 _lamp = Vector3.Normalize(new(-0.5f, 0.8f, 0.9f)), _window = Vector3.Normalize(new(0.9f, 0.1f, 0.5f));

    static readonly Vector128<float> _places = Vector128.Create(0f, 1, 2, 3);

    (Vector4 Place, Vector4 Color)[] _vertices = [];
    WriteableBitmap? _picture;
    /// <summary>
    /// Depths and colors lie row by row, one for each sample; _width and _height count samples too,
    /// not pixels.
    /// </summary>
    float[] _depths = [];
    uint[] _colors = [];
    int _width, _height;

    // each pixel is the mean of 2 x 2 samples, which smooths the edges
    int _samplesAcross;

    /// <summary>Draws into the same bitmap as the last time, as long as the size stays the same.</summary>
    public WriteableBitmap Paint(PixelSize size, DealerPicture picture)
    {
        _samplesAcross = picture.Quality.IsSmooth ? 2 : 1;
        _Prepare(size);
        _PlaceVertices(picture);
        // Taken only after _PlaceVertices, which may have put a new array into the field.
        var (indices, vertices) = (picture.Model.Indices, _vertices);
        for (var i = 0; i < indices.Length; i += 3) _FillTriangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);

        // Premul fits because a sample is either opaque or wholly 0, so their mean is already
        // multiplied by its alpha.
        if (_picture?.PixelSize != size)
            _picture = new WriteableBitmap(size, new Avalonia.Vector(96, 96), PixelFormats.Bgra8888, AlphaFormat.Premul);
        using var pixels = _picture.Lock();
        _CopyTo(pixels);
        return _picture;
    }

    void _Prepare(PixelSize size)
    {
        (_width, _height) = (size.Width * _samplesAcross, size.Height * _samplesAcross);
        var samples = _width * _height + 3; // the last ones are looked at together with three more
        if (_depths.Length != samples) (_depths, _colors) = (new float[samples], new uint[samples]);
        // 1 is the farthest depth: a sample is drawn only if it is nearer than that. Color 0 stays
        // transparent where no triangle comes.
        Array.Fill(_depths, 1);
        Array.Clear(_colors);
    }

    void _PlaceVertices(DealerPicture picture)
    {
        var (vertices, bones, eye, quality) = (picture.Model.Vertices, picture.Bones, picture.View.Eye, picture.Quality);
        var camera = picture.View.GetMatrix(_width / (float)_height);
        if (_vertices.Length != vertices.Length) _vertices = new (Vector4, Vector4)[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            ref readonly var vertex = ref vertices[i];
            var (joints, weights) = (vertex.Joints, vertex.Weights);
            var bone = bones[(int)joints.X];
            if (weights.X < 1) // most follow one bone only
            {
                // The weights are taken to add up to 1 and to be filled from X on: the fourth bone
                // counts only if the third has a share. A stored 255 is exactly 1 and skips the
                // blending.
                bone = bone * weights.X + bones[(int)joints.Y] * weights.Y;
                if (weights.Z > 0) bone += bones[(int)joints.Z] * weights.Z + bones[(int)joints.W] * weights.W;
            }
            var place = Vector3.Transform(vertex.Position, bone);
            var seen = Vector4.Transform(place, camera);
            var normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, bone));
            var toEye = Vector3.Normalize(eye - place);
            // Light is spared only from 120 degrees on, not from 90, because a triangle that is
            // still seen can have a corner whose normal already looks away a little.
            var isAtBack = Vector3.Dot(normal, toEye) < -0.5f;
            // From -1 to 1 becomes 0 to the width or height, with Y turned over because rows count
            // downwards. At a width of 400 the middle, 0, comes to 200.
            _vertices[i] = (
                new Vector4((1 + seen.X / seen.W) / 2 * _width, (1 - seen.Y / seen.W) / 2 * _height, seen.Z / seen.W, 0),
                isAtBack ? default : new Vector4(_Light(toEye, normal, vertex.Color, quality), 0));
        }
    }

    /// <summary>The same light as in the shader. His vertices lie so close that it needn't be worked out for each pixel.</summary>
    static Vector3 _Light(Vector3 eye, Vector3 normal, Vector4 paint, DealerQuality quality)
    {
        var color = new Vector3(paint.X, paint.Y, paint.Z);
        // red reaches farthest
        var ofLamp = Vector3.Dot(normal, _lamp) * new Vector3(0.78f, 0.85f, 0.87f) + new Vector3(0.22f, 0.15f, 0.13f);
        // Each color ends at another angle: at a cosine of -0.2 red still has 0.064, while green
        // is at -0.02 and becomes 0.
        var light = Vector3.Max(ofLamp, Vector3.Zero);
        var fill = quality.HasSideLight ? Math.Max(Vector3.Dot(normal, _window), 0) : 0;
        var ambient = Vector3.Lerp(new Vector3(0.17f, 0.13f, 0.13f), new Vector3(0.24f, 0.27f, 0.38f), normal.Y * 0.5f + 0.5f);
        // Squaring the color makes it roughly linear for adding up light; the square root below
        // brings it back.
        var lit = color * color * (ambient + light * new Vector3(1.05f, 0.97f, 0.86f) + fill * new Vector3(0.10f, 0.14f, 0.24f));
        if (quality.HasGleam) lit += _Gleam(eye, normal, paint.W);
        var seen = Vector3.SquareRoot(lit * 1.18f / (Vector3.One + lit * 0.34f)); // nothing white is glaring
        // Light of 1 gives about 239, and from about 1.19 on it is cut to 255. A larger value
        // would spill into the neighbouring color when _FillTriangle shifts the bytes together.
        return Vector3.Min(seen, Vector3.One) * 255;
    }

    static Vector3 _Gleam(Vector3 eye, Vector3 normal, float shine)
    {
        // 0 where he is seen straight on, 1 at his outline; the third power keeps the rim narrow,
        // and it is stronger on what faces up.
        var edge = 1 - Math.Max(Vector3.Dot(normal, eye), 0);
        var rim = edge * edge * edge * Math.Max(normal.Y * 0.5f + 0.6f, 0);
        var gloss = Math.Max(Vector3.Dot(normal, Vector3.Normalize(_lamp + eye)), 0);
        gloss *= gloss; // to the power of 32
        gloss *= gloss;
        gloss *= gloss;
        gloss *= gloss;
        // Shine comes in only at the last squaring, so it isn't raised to a power itself. A cosine
        // of 0.98 leaves 0.52 of the gloss, one of 0.9 only 0.03.
        gloss *= gloss * shine;
        return rim * new Vector3(0.18f, 0.22f, 0.33f) + new Vector3(gloss);
    }

    void _FillTriangle(in (Vector4 Place, Vector4 Color) a, in (Vector4 Place, Vector4 Color) b, in (Vector4 Place, Vector4 Color) c)
    {
        var (ab, ac) = (b.Place - a.Place, c.Place - a.Place);
        var area = ab.X * ac.Y - ac.X * ab.Y;
        // With Y downwards, corners that run counterclockwise on the screen give a negative area.
        // Leaving at 0 also keeps the divisions below from dividing by zero.
        if (area >= 0) return; // it shows its back

        // only samples whose middle may lie inside
        var half = new Vector4(0.5f);
        // The middle of sample x is at x + 0.5. From 2.6 to 5.4 this gives 3.1 and 4.9, so samples
        // 3 to 4, with their middles at 3.5 and 4.5.
        var least = Vector4.Min(a.Place, Vector4.Min(b.Place, c.Place)) + half;
        var most = Vector4.Max(a.Place, Vector4.Max(b.Place, c.Place)) - half;
        var (left, right) = (Math.Max(0, _ToInt(least.X)), Math.Min(_width - 1, _ToInt(most.X)));
        var (top, bottom) = (Math.Max(0, _ToInt(least.Y)), Math.Min(_height - 1, _ToInt(most.Y)));
        // Also leaves out a small triangle that lies between the middles of samples.
        if (left > right || top > bottom) return;

        // a sample lies inside where its shares of all three corners are positive; four of a row are looked at together
        var (colorAtA, toB, toC) = (a.Color, b.Color - a.Color, c.Color - a.Color);
        // How much the shares of b and c grow with one sample to the right or down. Going from a
        // by ab makes the share of b exactly 1 and that of c 0.
        var (acrossB, acrossC, downB, downC) = (ac.Y / area, -ab.Y / area, -ac.X / area, ab.X / area);
        var (stepB, stepC) = (Vector128.Create(4 * acrossB), Vector128.Create(4 * acrossC));
        // Reads through these references aren't checked against the length: the limits above and
        // the three spare samples keep them within the arrays.
        ref var depths = ref MemoryMarshal.GetArrayDataReference(_depths);
        ref var colors = ref MemoryMarshal.GetArrayDataReference(_colors);
        for (var y = top; y <= bottom; y++)
        {
            var (wayX, wayY) = (left + 0.5f - a.Place.X, y + 0.5f - a.Place.Y);
            var ofB = _places * acrossB + Vector128.Create(wayX * acrossB + wayY * downB);
            var ofC = _places * acrossC + Vector128.Create(wayX * acrossC + wayY * downC);
            var isInside = false;
            for (var x = left; x <= right; x += 4, ofB += stepB, ofC += stepC)
            {
                var leastShare = Vector128.Min(Vector128.Min(ofB, ofC), Vector128<float>.One - ofB - ofC);
                // The second condition drops what lies beyond the right end: with x = 8 and right
                // = 9 only the first two of four count.
                var inside = Vector128.GreaterThanOrEqual(leastShare, Vector128<float>.Zero)
                    & Vector128.LessThan(_places, Vector128.Create(right - x + 1f));
                if (inside == Vector128<float>.Zero)
                {
                    // A triangle covers one unbroken stretch of a row, so nothing more can come
                    // after it.
                    if (isInside) break;
                    continue;
                }
                isInside = true;
                var sample = (nuint)(y * _width + x);
                var (depth, before) = (Vector128.Create(a.Place.Z) + ofB * ab.Z + ofC * ac.Z, Vector128.LoadUnsafe(ref depths, sample));
                // At equal depth the triangle drawn first stays. Samples that aren't seen get
                // their old values written back, even those that already belong to the next row.
                var isSeen = inside & Vector128.LessThan(depth, before);
                if (isSeen == Vector128<float>.Zero) continue;
                Vector128.ConditionalSelect(isSeen, depth, before).StoreUnsafe(ref depths, sample);
                // Alpha, red, green and blue from the highest byte down lie in memory as Bgra8888
                // on a little-endian processor.
                var color = Vector128.Create(0xFF000000)
                    | _ToInts(Vector128.Create(colorAtA.X) + ofB * toB.X + ofC * toC.X) << 16
                    | _ToInts(Vector128.Create(colorAtA.Y) + ofB * toB.Y + ofC * toC.Y) << 8
                    | _ToInts(Vector128.Create(colorAtA.Z) + ofB * toB.Z + ofC * toC.Z);
                var colorBefore = Vector128.LoadUnsafe(ref colors, sample);
                Vector128.ConditionalSelect(isSeen.AsUInt32(), color, colorBefore).StoreUnsafe(ref colors, sample);
            }
        }
    }

    /// <summary>Quicker than a cast, which also looks for numbers too large.</summary>
    static int _ToInt(float number) => float.ConvertToIntegerNative<int>(number);

    /// <summary>
    /// Cuts off the fraction, so a rounding error just below 0 still becomes 0 and doesn't set the
    /// higher bytes.
    /// </summary>
    static Vector128<uint> _ToInts(Vector128<float> numbers) => Vector128.ConvertToInt32Native(numbers).AsUInt32();

    unsafe void _CopyTo(ILockedFramebuffer pixels)
    {
        var (size, address, rowBytes) = (pixels.Size, pixels.Address, pixels.RowBytes); // each is asked of the bitmap anew
        for (var y = 0; y < size.Height; y++)
        {
            // Rows of the bitmap may be longer than their pixels, so each start is reckoned with
            // RowBytes.
            var row = (uint*)(address + y * rowBytes);
            // When smooth, this holds two rows of samples, and the lower one begins at _width.
            var samples = _colors.AsSpan(y * _samplesAcross * _width, _samplesAcross * _width);
            if (_samplesAcross == 1)
            {
                samples.CopyTo(new Span<uint>(row, size.Width));
                continue;
            }
            for (var x = 0; x < size.Width; x++)
            {
                var (one, two, three, four) = (samples[2 * x], samples[2 * x + 1], samples[_width + 2 * x], samples[_width + 2 * x + 1]);
                // The first call gives blue and red, the second green and alpha, moved down a byte
                // and back. If two of four samples are empty, an alpha of 255 becomes 127.
                row[x] = _Mean(one, two, three, four) | _Mean(one >> 8, two >> 8, three >> 8, four >> 8) << 8;
            }
        }
    }

    /// <summary>Works on two of the four bytes at once: the first and the third.</summary>
    static uint _Mean(uint one, uint two, uint three, uint four)
    {
        const uint twoBytes = 0xFF00FF;
        // Each byte has 16 bits of room, enough for a sum of 1020. The last mask removes the bits
        // that the shift pushes into the gap below.
        return ((one & twoBytes) + (two & twoBytes) + (three & twoBytes) + (four & twoBytes)) >> 2 & twoBytes;
    }
}
