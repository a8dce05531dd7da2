using System.Reflection;
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>Every shape of window and side panel that there is a template for.</summary>
[GalleryPage("Windows", "All shapes", Order = 2)]
public sealed class WindowShapesPage : StackPanel
{
    public WindowShapesPage()
    {
        _AddPart("Windows", [.. UITest.Options.Select(option => (option, (Action)(() => UITest.instance.Invoke(option))))]);
        _AddPart("Three in a queue", ("Open three", () =>
        {
            for (var i = 0; i < 3; i++) UITest.instance.Invoke("ScrollWindow");
        }));
        _AddPart("Side panels", [.. _Panels()]);
    }

    static IEnumerable<(string, Action)> _Panels() =>
        from property in typeof(R.data.metro).GetProperties(BindingFlags.Public | BindingFlags.Static)
        let template = property.GetValue(null) as IViewTemplate<MetroWindowCtrl>
        where template is not null
        select (property.Name.Replace("MetroWindow", "").Trim('_') is { Length: > 0 } name ? name : "Plain", (Action)(() => UITest.instance.ShowMetroWindow(template)));

    /// <summary>Adds a title with a button for each thing that can be opened.</summary>
    void _AddPart(string title, params (string Name, Action Open)[] things)
    {
        var buttons = new WrapPanel { Classes = { "across" } };
        foreach (var (name, open) in things)
        {
            var button = new Button { Content = name.Replace('_', ' '), Classes = { "quiet" } };
            button.Click += (_, _) => open();
            buttons.Children.Add(button);
        }
        Children.Add(new StackPanel { Classes = { "part" }, Children = { new TextBlock { Classes = { "title" }, Text = title }, buttons } });
    }
}
