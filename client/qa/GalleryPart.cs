using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>A part of a page of the gallery: a title with what belongs to it.</summary>
static class GalleryPart
{
    public static StackPanel Create(string title, params Control[] things)
    {
        var part = new StackPanel { Classes = { "part" }, Children = { new TextBlock { Classes = { "title" }, Text = title } } };
        part.Children.AddRange(things);
        return part;
    }

    /// <summary>Adds a part with a button for each thing that can be opened.</summary>
    /// <returns>The row of the buttons.</returns>
    public static WrapPanel AddPart(this StackPanel page, string title, params (string Name, Action Open)[] things)
    {
        var row = new WrapPanel { Classes = { "across" } };
        foreach (var (name, open) in things)
        {
            var button = new Button { Content = name.Replace('_', ' '), Classes = { "quiet" } };
            button.Click += (_, _) => open();
            row.Children.Add(button);
        }
        page.Children.Add(Create(title, row));
        return row;
    }
}
