using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// While the player has to move, the buttons for it lie at the foot of the screen. What he opens meanwhile is drawn a little
/// smaller and ends above them, so that every button of both can be pressed.
/// </summary>
public static class AboveMoves
{
    const double TallestWindow = 608;

    /// <summary>From the middle of a table to the end of its fifth card.</summary>
    const double HalfBoard = 214;

    /// <summary>What is smaller can't be read.</summary>
    const double LeastScale = 0.7;

    public static Change Changed { get; } = new();

    /// <summary>The height that his buttons take; 0 while he has nothing to decide.</summary>
    public static double Height
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Changed.Tell();
        }
    }

    /// <summary>The size at which a window in the middle ends above the buttons.</summary>
    public static double Scale => SceneOverlayManager.instance.Bounds.Height is > 0 and var screen
        ? Math.Min(1, (screen - Height) / ((screen + TallestWindow) / 2)) : 1;

    /// <summary>Draws something at another size; its upper edge stays where it is.</summary>
    internal static void Draw(Control view, double scale)
    {
        view.RenderTransformOrigin = new RelativePoint(0.5, 0, RelativeUnit.Relative);
        Pose.Of(view).Scale = scale;
    }

    /// <summary>Draws a side panel so small in its upper corner that it hides no card either.</summary>
    internal static void DrawInCorner(Control panel)
    {
        var screen = SceneOverlayManager.instance.Bounds.Size;
        panel.RenderTransformOrigin = new RelativePoint(1, 0, RelativeUnit.Relative);
        Pose.Of(panel).Scale = Height == 0 || screen.Height == 0 ? 1 : Math.Clamp(Math.Min((screen.Width / 2 - HalfBoard) / panel.Width, (screen.Height - Height) / screen.Height), LeastScale, 1);
    }
}
