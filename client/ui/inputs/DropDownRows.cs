using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Inputs;

/// <summary>A country in a drop-down list: its flag and its name for the code that is its text.</summary>
public sealed class EnhancedDropDownCountryListItemCtrl : TextBlock
{
    public static readonly StyledProperty<string?> CodeProperty =
        AvaloniaProperty.Register<EnhancedDropDownCountryListItemCtrl, string?>(nameof(Code));

    static EnhancedDropDownCountryListItemCtrl() => CodeProperty.Changed.AddClassHandler<EnhancedDropDownCountryListItemCtrl>((row, _) =>
        RichText.Show(row, $"{Util.GetCountryFlagEmojiFromCode(row.Code)} {Items.instance.GetCountryNameFromCode(row.Code)}"));

    public string? Code
    {
        get => GetValue(CodeProperty);
        set => SetValue(CodeProperty, value);
    }

    protected override Type StyleKeyOverride => typeof(TextBlock);
}

/// <summary>A language in a drop-down list, with the flag of a country that speaks it.</summary>
public sealed class EnhancedDropDownLanguageListItemCtrl : TextBlock
{
    public static readonly StyledProperty<string?> CodeProperty =
        AvaloniaProperty.Register<EnhancedDropDownLanguageListItemCtrl, string?>(nameof(Code));

    static EnhancedDropDownLanguageListItemCtrl() =>
        CodeProperty.Changed.AddClassHandler<EnhancedDropDownLanguageListItemCtrl>((row, _) => row._Show());

    /// <summary>The code of the language, such as "en".</summary>
    public string? Code
    {
        get => GetValue(CodeProperty);
        set => SetValue(CodeProperty, value);
    }

    protected override Type StyleKeyOverride => typeof(TextBlock);

    void _Show()
    {
        if (Code is not null && LocalizationHandler.AvailableLanguages.TryGetValue(Code, out var language))
            RichText.Show(this, $"{Util.GetCountryFlagEmojiFromCode(language.countryCodes[0])} {language.name}");
        else
            RichText.Show(this, RichText.Escape(Code));
    }
}
