using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>A page whose buttons open things.</summary>
public abstract class OpenersPage : StackPanel
{
    /// <summary>Adds a title with a button for each thing that can be opened.</summary>
    protected void _AddPart(string title, params (string Name, Action Open)[] things)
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
