/*
 * Offers a button for each name in UITest.Options and for each side panel template that reflection
 * finds, so new ones appear without a change here.
 */
using System.Reflection;
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>Every shape of window and side panel that there is a template for.</summary>
[GalleryPage("Windows", "All shapes", Order = 2)]
public sealed class WindowShapesPage : StackPanel
{
    public WindowShapesPage()
    {
        this.AddPart("Windows", [.. UITest.Options.Select(option => (option, (Action)(() => UITest.instance.Invoke(option))))]);
        this.AddPart("Three in a queue", ("Open three", () =>
        {
            // This sample leaves noQueue unset, so three calls in one click put the queue to use.
            for (var i = 0; i < 3; i++) UITest.instance.Invoke("ScrollWindow");
        }));
        this.AddPart("Side panels", [.. _Panels()]);
    }

    /// <summary>
    /// MetroWindowSlide is listed as "Slide"; a name with nothing left after the cut becomes
    /// "Plain". Properties that hold no MetroWindowCtrl template turn into null and are dropped.
    /// </summary>
    static IEnumerable<(string, Action)> _Panels() =>
        from property in typeof(R.data.metro).GetProperties(BindingFlags.Public | BindingFlags.Static)
        let template = property.GetValue(null) as IViewTemplate<MetroWindowCtrl>
        where template is not null
        let name = property.Name.Replace("MetroWindow", "").Trim('_')
        select (name == "" ? "Plain" : name, (Action)(() => UITest.instance.ShowMetroWindow(template)));
}
