using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Markup.Xaml;
using Avalonia.Media;
using Material.Icons;

namespace Quillmoor.Ui.Pictures;

/// <summary>An icon by its name: <c>Data="{ui:Icon Trophy}"</c>.</summary>
public sealed class Icon(MaterialIconKind kind) : MarkupExtension
{
    static readonly Dictionary<MaterialIconKind, Geometry> _drawn = [];
    static readonly Lazy<Dictionary<int, string>> _shapes = new(_ReadShapes);

    /// <summary>The icon of a control whose template draws one.</summary>
    public static readonly AttachedProperty<Geometry?> DataProperty = AvaloniaProperty.RegisterAttached<Icon, Control, Geometry?>("Data");

    public static Geometry? GetData(Control control) => control.GetValue(DataProperty);

    public static void SetData(Control control, Geometry? value) => control.SetValue(DataProperty, value);

    public override object ProvideValue(IServiceProvider serviceProvider) => Draw(kind);

    public static Geometry Draw(MaterialIconKind kind)
    {
        if (!_drawn.TryGetValue(kind, out var icon))
            _drawn[kind] = icon = Geometry.Parse(_shapes.Value.GetValueOrDefault((int)kind) ?? _ReadFromSet(kind));
        return icon;
    }

    /// <summary>What the build has taken from the icon set: a number and a shape in each line.</summary>
    static Dictionary<int, string> _ReadShapes()
    {
        var file = Path.Combine(AppContext.BaseDirectory, "assets", "icons.txt");
        if (!File.Exists(file)) return [];
        return File.ReadLines(file)
            .Select(line => line.Split(' ', 2))
            .ToDictionary(parts => int.Parse(parts[0], CultureInfo.InvariantCulture), parts => parts[1]);
    }

    /// <summary>The first call loads all 13,000 icons, some 15 MB.</summary>
    static string _ReadFromSet(MaterialIconKind kind) => MaterialIconDataProvider.GetData(kind);
}
