using System.Reflection;

namespace Quillmoor.Qa;

/// <summary>Windows and side panels of every shape.</summary>
[GalleryPage("Windows", "Windows and panels", Order = 1)]
public sealed class WindowsPage : OpenersPage
{
    public WindowsPage()
    {
        _AddPart("Windows", [.. UITest.Options.Select(option => (option, (Action)(() => UITest.instance.Invoke(option))))]);
        _AddPart("Three in a queue", ("Open three", () =>
        {
            for (var i = 0; i < 3; i++) UITest.instance.Invoke("ScrollWindow");
        }));
        _AddPart("Side panels", [.. _Panels()]);
        _AddPart("The menu", ("Open", UIController.ShowMetroButtonsWindow));
    }

    static IEnumerable<(string, Action)> _Panels() =>
        from property in typeof(R.data.metro).GetProperties(BindingFlags.Public | BindingFlags.Static)
        let template = property.GetValue(null) as IViewTemplate<MetroWindowCtrl>
        where template is not null
        select (property.Name.Replace("MetroWindow", "").Trim('_') is { Length: > 0 } name ? name : "Plain", (Action)(() => UITest.instance.ShowMetroWindow(template)));
}
