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

    /// <summary>Lets a part that goes down to the foot of the screen end above the buttons, as long as its view lives.</summary>
    public static void Keep(BaseComponent view, Control part)
    {
        void Place()
        {
            part.Margin = new Thickness(0, 0, 0, Height);
            part.Classes.Set("cut", Height > 0);
        }
        Changed.Listen(Place);
        view.WhenDestroyed(() => Changed.Leave(Place));
        Place();
    }

    /// <summary>Draws something at another size; its upper edge stays where it is.</summary>
    internal static void Draw(Control view, double scale)
    {
        view.RenderTransformOrigin = new RelativePoint(0.5, 0, RelativeUnit.Relative);
        Pose.Of(view).Scale = scale;
    }
}
