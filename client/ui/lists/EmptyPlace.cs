using Avalonia;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Ui.Lists;

/// <summary>What stands in a list as long as it is empty: the icon of <see cref="Icon.DataProperty"/>, and what will be there.</summary>
public sealed class EmptyPlace : TemplatedControl
{
    public static readonly StyledProperty<string> TextProperty = AvaloniaProperty.Register<EmptyPlace, string>(nameof(Text), "");

    public string Text
    {
        get => GetValue(TextProperty);
        set => SetValue(TextProperty, value);
    }
}
