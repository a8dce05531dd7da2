using Avalonia;

namespace Quillmoor.Ui.Pictures;

/// <summary>
/// Pictures that show texts in the player's language: <c>&lt;ui:ImageItemCtrl w:LocaleImageAsset.Item="SALES_BANNER" /&gt;</c>.
/// A window with such pictures appears once they are loaded.
/// </summary>
public sealed class LocaleImageAsset
{
    /// <summary>The name of the picture in the catalogue.</summary>
    public static readonly AttachedProperty<string?> ItemProperty =
        AvaloniaProperty.RegisterAttached<LocaleImageAsset, ImageItemCtrl, string?>("Item");

    public static string? GetItem(ImageItemCtrl image) => image.GetValue(ItemProperty);

    public static void SetItem(ImageItemCtrl image, string? value) => image.SetValue(ItemProperty, value);
}
