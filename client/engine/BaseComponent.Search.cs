using Avalonia.Controls;
using Avalonia.LogicalTree;
using Avalonia.VisualTree;

namespace Quillmoor.Engine;

/// <summary>Something around a view that can be closed: a window or a side panel.</summary>
public interface IClosable
{
    void Close();
}

// How views find each other. It works before the first frame, too, when frames have not drawn their content yet.
partial class BaseComponent
{
    /// <summary>The first of its kind among this view and what is shown inside it.</summary>
    public T? Down<T>() where T : class => _ShownInside().OfType<T>().FirstOrDefault();

    /// <summary>The same, but only the one whose options have this item id.</summary>
    public T? Down<T>(string? itemId) where T : class => _FindByItemId(_ShownInside().OfType<T>(), itemId);

    /// <summary>All of their kind in this view, whether they are shown or not.</summary>
    protected IEnumerable<T> DownAll<T>() where T : class => _SelfAndInside(this).OfType<T>();

    /// <summary>The nearest of its kind among this view and all around it.</summary>
    public T? Up<T>() where T : class => _SelfAndAround().OfType<T>().FirstOrDefault();

    /// <summary>The same, but only the one whose options have this item id.</summary>
    public T? Up<T>(string? itemId) where T : class => _FindByItemId(_SelfAndAround().OfType<T>(), itemId);

    /// <summary>Closes the window that this view stands in.</summary>
    public void CloseMetroWindow() => Up<IClosable>()?.Close();

    static T? _FindByItemId<T>(IEnumerable<T> views, string? itemId) where T : class =>
        views.FirstOrDefault(view => view is BaseComponent component && component.GetItemId() == itemId);

    static IEnumerable<Control> _SelfAndInside(Control control, bool onlyShown = false)
    {
        if (onlyShown && !control.IsVisible) yield break;
        yield return control;
        var apart = control.GetLogicalChildren().OfType<Control>().Where(child => child.GetVisualParent() is null);
        foreach (var child in control.GetVisualChildren().OfType<Control>().Concat(apart).ToArray())
            foreach (var found in _SelfAndInside(child, onlyShown)) yield return found;
    }

    IEnumerable<Control> _ShownInside() => _SelfAndInside(this, onlyShown: true);

    IEnumerable<ILogical> _SelfAndAround()
    {
        for (ILogical? place = this; place is not null; place = place.LogicalParent) yield return place;
    }

    BaseComponent? _ViewAround() => _SelfAndAround().Skip(1).OfType<BaseComponent>().FirstOrDefault();
}
