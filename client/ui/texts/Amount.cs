using Avalonia;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Ui.Texts;

/// <summary>
/// A number of chips; of tokens with the class "tokens", of buddy chips with "buddy", of those for a machine with "slots" or "wheel".
/// </summary>
public sealed class Amount : TemplatedControl
{
    public static readonly StyledProperty<string> TextProperty = AvaloniaProperty.Register<Amount, string>(nameof(Text), "");

    public string Text
    {
        get => GetValue(TextProperty);
        set => SetValue(TextProperty, value);
    }
}
