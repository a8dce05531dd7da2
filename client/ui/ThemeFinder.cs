using Avalonia;
using Avalonia.Styling;

namespace Quillmoor.Ui;

/// <summary>
/// Gives views that stand in other views' templates the look of their kind, also while they are not on the screen yet.
/// A Theme written into the template takes its place.
/// </summary>
static class ThemeFinder
{
    public static ControlTheme? Of<TView>() => Of(typeof(TView));

    public static ControlTheme? Of(Type view) =>
        Application.Current!.TryGetResource(view, null, out var theme) ? theme as ControlTheme : null;
}
