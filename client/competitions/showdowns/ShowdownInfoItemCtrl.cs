/*
 * Shows one label and its figure: the label is a term to look up, the value comes as finished
 * text.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed class ShowdownInfoItemCtrl : WidgetItemCtrl<ShowdownInfoItemOptions>
{
    [Part] readonly TextBlock _label = null!;
    [Part] readonly TextBlock _value = null!;

    protected override void _SetOptions(ShowdownInfoItemOptions options) =>
        (_label.Text, _value.Text) = (Term(options.label), options.value);
}
