using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Messages;

/// <summary>What is told in passing. It has one place, is drawn small enough for it, and goes by itself.</summary>
public abstract class NoticeWindowCtrl<TOptions> : ClosableWindowCtrl<TOptions> where TOptions : ClosableWindowOptions
{
    const double SecondsBetweenLooks = 0.2;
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

    /// <summary>Another one has the place: this isn't seen now, and its time doesn't pass.</summary>
    protected virtual bool _IsCovered => SystemOverlayManager.instance.GetSingletonWindowInstance("Flier") is { IsVisible: true };

    /// <summary>Puts it in its place, and closes it after a while.</summary>
    protected void _Stay(double seconds)
    {
        Container.Margin = default; // it may be shown again, with the place of what it held before
        _picture = Container.FindDescendantOfType<HeaderedContentControl>();
        _best = default;
        LayoutHelper.InvalidateSelfAndChildrenMeasure(Container);
        Run(() => _CloseLater(seconds));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Container.RenderTransformOrigin = RelativePoint.TopLeft;
    }

    protected virtual void _OnTimeOver() => Close();

    void _Place()
    {
        if (Parent is not Control { Bounds.Size: var area }) return;
        var isAtTable = UIController.IsTableOpen && !UIController.IsInWindow;
        var panel = Math.Max(MetroOverlayManager.instance.SideWidth, _BuddiesWidth); // its title lies as high
        var room = isAtTable ? NoticePlace.AtTable(area) : NoticePlace.Above(area, UIController.IsInWindow && panel == 0);
        if (_picture is not null && _best.Room != room.Size)
        {
            // a row is one line, and has room for all of it
            if (_picture.Content is DataListCtrl) _picture.MinWidth = Fit(_widths[0]).Size.Width;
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
    static double _BuddiesWidth =>
        SceneTopOverlayManager.instance.KeyboardWindow is { HorizontalAlignment: HorizontalAlignment.Right } side ? side.Width : 0;

    async Task _CloseLater(double seconds)
    {
        for (var shown = ++_shown; seconds > 0; seconds -= Container.IsVisible ? SecondsBetweenLooks : 0)
        {
            Container.IsVisible = !_IsCovered;
            _Place(); // a window may have opened beneath it
            await Wait(SecondsBetweenLooks);
            if (shown != _shown || IsWindowCloseCalled()) return;
        }
        _OnTimeOver();
    }
}
