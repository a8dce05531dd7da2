using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Qa.Testing;

/// <summary>What a tester's tool can wait for.</summary>
public static class Automation
{
    public abstract class Condition
    {
        public abstract bool Satisfied();
    }

    /// <summary>A button is there whose own name and those of the views around it are the given ones, the outermost first.</summary>
    public sealed class ButtonAppeared(Visual root, params string[] path) : Condition
    {
        public Button? button { get; private set; }

        public override bool Satisfied()
        {
            button = root.GetVisualDescendants().OfType<Button>()
                .FirstOrDefault(shown => shown is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true } && _IsAt(shown));
            return button is not null;
        }

        bool _IsAt(Button found)
        {
            var around = found.GetVisualAncestors().Select(view => view.Name)
                .Where(name => !string.IsNullOrEmpty(name) && !name.StartsWith("PART_"));
            return found.Name == path[^1] && around.Take(path.Length - 1).Reverse().SequenceEqual(path[..^1]);
        }
    }

    /// <summary>A view of a kind is on the screen.</summary>
    public sealed class ObjectAppeared<TView>(Visual root) : Condition where TView : Visual
    {
        public TView? view { get; private set; }

        public override bool Satisfied()
        {
            view = root.GetVisualDescendants().OfType<TView>().FirstOrDefault(shown => shown.IsEffectivelyVisible);
            return view is not null;
        }
    }
}
