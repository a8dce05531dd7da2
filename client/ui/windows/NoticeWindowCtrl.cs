using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// What comes unasked or answers in passing. It has one place, is drawn small enough for it, and goes by itself unless the pointer
/// rests on it.
/// </summary>
public abstract class NoticeWindowCtrl<TOptions> : ClosableWindowCtrl<TOptions> where TOptions : ClosableWindowOptions
{
    const double SecondsBetweenLooks = 0.2, SecondsAfterPointer = 4;

    /// <summary>A hand that rests where the buttons of his moves are must not keep the next notice away: it may call him to his showdown.</summary>
    const double MostSecondsHeld = 12;

    const double BesidePanel = 8;

    /// <summary>So far it moves to the left for a panel at the edge of the table; farther there are players.</summary>
    const double MostWayAtTable = 48;

    /// <summary>One with a picture has the width in which it is drawn largest.</summary>
    static readonly double[] _widths = [384, 350, 320, 295, 270];

    /// <summary>What is seen of it.</summary>
    [Part] protected readonly NoticeBox Container = null!;

    HeaderedContentControl? _picture;
    int _shown;

    /// <summary>The width of one with a picture, and the room for which it was found.</summary>
    (Size Room, double Width) _best;

    /// <summary>The pointer has moved on it. One that lay there before it came says nothing.</summary>
    bool _isPointedAt;

    /// <summary>It isn't seen now, and its time doesn't pass: the answer to what the player has just done has its place.</summary>
    protected virtual bool _StepsAside => SystemOverlayManager.instance.Messages.IsRunning;

    /// <summary>What it tells was so when it came, and isn't any more.</summary>
    protected virtual bool _IsOver => false;

    /// <summary>Puts it in its place, and closes it after a while.</summary>
    /// <param name="seconds">Asked again and again, as others may begin to wait.</param>
    protected void _Stay(Func<double> seconds)
    {
        _isPointedAt = false;
        Container.Margin = default; // it may be shown again, with the place of what it held before
        _picture = Container.FindDescendantOfType<HeaderedContentControl>();
        _best = default;
        LayoutHelper.InvalidateSelfAndChildrenMeasure(Container);
        _Place();
        Container.IsVisible = !_StepsAside;
        Run(() => _CloseLater(seconds));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Container.RenderTransformOrigin = RelativePoint.TopLeft;
        Container.PointerMoved += (_, _) => _isPointedAt = true;
        Container.PointerExited += (_, _) => _isPointedAt = false;
    }

    void _Place()
    {
        if (Parent is not Control { Bounds.Size: var area }) return;
        var isAtTable = UIController.IsTableOpen && !UIController.IsInWindow;
        var panel = Math.Max(MetroOverlayManager.instance.SideWidth, _BuddiesWidth); // its title lies as high
        var room = isAtTable ? NoticePlace.AtTable(area) : NoticePlace.Above(area, UIController.IsInWindow && panel == 0);
        if (_picture is not null && _best.Room != room.Size)
        {
            if (_picture.Content is DataListCtrl) _picture.MinWidth = Fit(_widths[0]).Size.Width; // a row is one line, and has room for all of it
            _best = (room.Size, _widths.MaxBy(width => Fit(width).Scale)); // each of them lays all words out anew
        }
        var (size, scale) = Fit(_picture is null ? room.Width : _best.Width);
        var width = size.Width * scale;
        Pose.Of(Container).Scale = scale;
        var middle = room.Center.X - width / 2;
        var left = Math.Max(isAtTable ? middle - MostWayAtTable : 0, Math.Min(middle, area.Width - panel - BesidePanel - width));
        var top = isAtTable ? room.Bottom - size.Height * scale : room.Y; // a small one leaves the dealer's neck free
        Container.Margin = new(Math.Round(left), Math.Round(top), 0, 0);

        (Size Size, double Scale) Fit(double most)
        {
            Container.MaxWidth = Math.Max(most, _picture?.MinWidth ?? 0);
            Container.Measure(Size.Infinity);
            var size = Container.DesiredSize.Deflate(Container.Margin);
            return (size, Math.Min(1, Math.Min(room.Width / size.Width, room.Height / size.Height)));
        }
    }

    /// <summary>The buddies stand at the right edge, too, in a layer of their own.</summary>
    static double _BuddiesWidth => SceneTopOverlayManager.instance.KeyboardWindow is { HorizontalAlignment: HorizontalAlignment.Right } side ? side.Width : 0;

    async Task _CloseLater(Func<double> seconds)
    {
        var (shown, held, isAtTable) = (++_shown, 0.0, UIController.IsTableOpen);
        for (var passed = 0.0; passed < seconds(); passed += SecondsBetweenLooks)
        {
            await Wait(SecondsBetweenLooks);
            if (shown != _shown || IsWindowCloseCalled()) return;
            if (isAtTable != UIController.IsTableOpen && _IsOver) break; // it was for who is in the lobby
            Container.IsVisible = !_StepsAside;
            if (!Container.IsVisible)
            {
                if (_IsOver) break;
                passed -= SecondsBetweenLooks;
                continue;
            }
            var isHeld = _isPointedAt && held < MostSecondsHeld; // he reads it, or is about to press
            if (isHeld) (passed, held) = (Math.Min(passed, seconds() - SecondsAfterPointer), held + SecondsBetweenLooks);
            else _Place(); // a window may have opened beneath it
        }
        Close();
    }
}
