/*
 * Follows the selected container of the SelectingItemsControl whose template holds it. It listens
 * to that control's LayoutUpdated while it is in the visual tree, and _Follow copies the tab's
 * place and width after each layout.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;

namespace Quillmoor.Ui.Buttons;

/// <summary>Lies under the selected tab. With transitions on its margin and width it slides there.</summary>
public sealed class TabHighlight : Border
{
    /// <summary>
    /// Stretched, a border with a set Width would be centred, and the left margin alone would not
    /// give its place.
    /// </summary>
    public TabHighlight() => HorizontalAlignment = HorizontalAlignment.Left;

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        if (TemplatedParent is SelectingItemsControl tabs) tabs.LayoutUpdated += _Follow;
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        if (TemplatedParent is SelectingItemsControl tabs) tabs.LayoutUpdated -= _Follow;
        base.OnDetachedFromVisualTree(e);
    }

    void _Follow(object? sender, EventArgs e)
    {
        var tabs = (SelectingItemsControl)sender!;
        // With no selection, or no container made for it yet, the highlight hides.
        var tab = tabs.SelectedIndex < 0 ? null : tabs.ContainerFromIndex(tabs.SelectedIndex);
        IsVisible = tab != null;
        if (tab == null) return;
        Width = tab.Bounds.Width;
        Margin = new Thickness(tab.Bounds.X, 0, 0, 0);
    }
}
