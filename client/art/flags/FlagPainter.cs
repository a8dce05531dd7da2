using System.Globalization;
using Avalonia.Media;

namespace Quillmoor.Art.Flags;

/// <summary>Draws flags from the lines of flags.txt, whose head explains the marks.</summary>
public sealed class FlagPainter
{
    readonly Dictionary<string, string[]> _marks;
    readonly Dictionary<string, IImage> _images = [];

    public FlagPainter(IEnumerable<string> lines)
    {
        var flags = lines.Where(line => line != "" && line[0] != '#');
        _marks = flags.ToDictionary(line => line[..2], line => line[3..].Split(' '));
    }

    /// <param name="country">The code of ISO 3166 in capitals, such as "FR".</param>
    /// <returns>The flag, or null for an unknown country. It is sharp at any size.</returns>
    public IImage? GetImage(string country)
    {
        if (_images.TryGetValue(country, out var known)) return known;
        if (!_marks.ContainsKey(country)) return null;

        var image = new DrawingImage { Drawing = _DrawFlag(country), Viewbox = FlagShapes.Field };
        _images.Add(country, image);
        return image;
    }

    DrawingGroup _DrawFlag(string country)
    {
        var flag = new DrawingGroup { ClipGeometry = new RectangleGeometry(FlagShapes.Field) };
        foreach (var mark in _marks[country]) flag.Children.Add(_DrawMark(mark));
        return flag;
    }

    Drawing _DrawMark(string mark)
    {
        var colon = mark.IndexOf(':');
        var name = mark[..colon];
        var value = mark[(colon + 1)..];
        return name switch
        {
            "rows" => _DrawStripes(value, FlagShapes.FromRow),
            "columns" => _DrawStripes(value, FlagShapes.FromColumn),
            "same" => _DrawFlag(value),
            "corner" => new DrawingGroup { Children = { _DrawFlag(value) }, Transform = new ScaleTransform(0.5, 0.5) },
            _ => _DrawShape(name, value.Split(',')),
        };
    }

    static DrawingGroup _DrawStripes(string colors, Func<double, Geometry> fromShare)
    {
        // Each stripe runs on below the next ones: side by side, they would let the background shine through.
        var stripes = new DrawingGroup();
        for (var i = 0; i < colors.Length; i++)
        {
            stripes.Children.Add(_Fill(colors[i], fromShare((double)i / colors.Length)));
        }

        return stripes;
    }

    static GeometryDrawing _DrawShape(string name, string[] colorAndNumbers)
    {
        var numbers = colorAndNumbers.Skip(1).Select(number => double.Parse(number, CultureInfo.InvariantCulture));
        return _Fill(colorAndNumbers[0][0], FlagShapes.ByName[name]([.. numbers]));
    }

    static GeometryDrawing _Fill(char color, Geometry shape) => new() { Brush = FlagColors.ByLetter[color], Geometry = shape };
}
