using Avalonia.Media;

namespace Quillmoor.Ui;

/// <summary>The colours that a share runs through on its way from 0 to 1, written as "#E9536C, #FFD57E, #5ADBA0".</summary>
public sealed class ColorScale(params Color[] colors)
{
    public static ColorScale Parse(string colors) => new([.. colors.Split(',', StringSplitOptions.TrimEntries).Select(Color.Parse)]);

    /// <summary>None with fewer than two colours: then the look stays as the template has it.</summary>
    public IBrush? At(double share)
    {
        if (colors.Length < 2) return null;
        var at = share * (colors.Length - 1);
        var step = Math.Min((int)at, colors.Length - 2);
        var between = Math.Clamp((at - 0.0001) % 1, 0, 1);
        return new SolidColorBrush(_Mix(colors[step], colors[step + 1], between));
    }

    static Color _Mix(Color from, Color to, double share)
    {
        byte Part(byte a, byte b) => (byte)Math.Round(a + (b - a) * share);
        return new Color(Part(from.A, to.A), Part(from.R, to.R), Part(from.G, to.G), Part(from.B, to.B));
    }
}
