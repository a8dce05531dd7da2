using Avalonia.Controls;

namespace Quillmoor.Guidance;

/// <param name="FAQLanguageKey">The name of the text in the catalogue.</param>
public sealed record FAQWidgetItemOptions(string FAQLanguageKey) : MetroWidgetItemOptions;

/// <summary>Explains a part of the game in a few sentences.</summary>
public sealed class FAQWidgetItemCtrl : MetroWidgetItemCtrl<FAQWidgetItemOptions>
{
    [Part] readonly TextBlock _fAQ = null!;

    protected override void _SetOptions(FAQWidgetItemOptions options) =>
        RichText.Show(_fAQ, LocalizationHandler.GetLanguage(options.FAQLanguageKey).Trim());
}
