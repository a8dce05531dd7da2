using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// What comes unasked or answers in passing. It lies over no title, no button and no card, and goes by itself unless the pointer
/// rests on it. At a table it has one place, and is drawn small enough for it.
/// </summary>
public abstract class NoticeWindowCtrl<TOptions> : ClosableWindowCtrl<TOptions> where TOptions : ClosableWindowOptions
{
    const double SecondsBetweenLooks = 0.2, SecondsAfterPointer = 4;

    /// <summary>A hand that rests where the buttons of his moves are must not keep the next notice away: it may call him to his showdown.</summary>
    const double MostSecondsHeld = 12;

    const double WidthAtTable = 384;

    /// <summary>Nothing of the player's rank looks out below it.</summary>
    const double LeastWidthAtTable = 270, LeastHeightAtTable = 54;

    /// <summary>What is seen of it.</summary>
    [Part] protected readonly NoticeBox Container = null!;

    int _shown;

    /// <summary>The pointer has moved on it. One that lay there before it came says nothing.</summary>
    bool _isPointedAt;

    /// <summary>Where it lies when nothing is there; between what stands in the upper corners, in the lobby as at the table.</summary>
    protected virtual Point _GetUsualPlace(Size size, Size area) => new(252, 16);

    /// <summary>It isn't seen now, and its time doesn't pass.</summary>
    protected virtual bool _StepsAside => false;

    /// <summary>What it tells was so when it came, and isn't any more.</summary>
    protected virtual bool _IsOver => false;

    /// <summary>The player sees the table, and its place for notices is free.</summary>
    protected bool _HasRoomAtTable => _IsAtTable && NoticePlace.IsFree(this, NoticePlace.AtTable(_Area));

    protected static bool _IsAtTable => UIController.IsTableOpen && !UIController.IsInWindow;

    Size _Area => (Parent as Control)?.Bounds.Size ?? default;

    /// <summary>Finds it a place, and closes it after a while.</summary>
    /// <param name="seconds">Asked again and again, as others may begin to wait.</param>
    protected void _Stay(Func<double> seconds)
    {
        _isPointedAt = false;
        // it may be shown again, with the size and the place of what it held before
        Container.Margin = default;
        Container.IsVisible = true;
        if (UIController.IsTableOpen && Container.FindDescendantOfType<HeaderedContentControl>() is { } notice) (notice.MinWidth, notice.MaxWidth) = (LeastWidthAtTable, WidthAtTable);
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
        var isAtTable = _HasRoomAtTable;
        (Container.MinWidth, Container.MinHeight) = isAtTable ? (LeastWidthAtTable, LeastHeightAtTable) : (0, 0);
        if (isAtTable) Container.MaxWidth = WidthAtTable;
        else Container.ClearValue(MaxWidthProperty);
        Container.Measure(Size.Infinity);
        var (size, area) = (Container.DesiredSize.Deflate(Container.Margin), _Area);
        var room = NoticePlace.AtTable(area);
        Pose.Of(Container).Scale = isAtTable ? Math.Min(1, Math.Min(room.Width / size.Width, room.Height / size.Height)) : 1;
        if (isAtTable)
        {
            (Container.Margin, ShowClip, HideClip) = (new(room.X, room.Y, 0, 0), "Show", "Hide");
            return;
        }
        var isPlaced = Container.Margin != default;
        var place = NoticePlace.Find(this, size, isPlaced ? new(Container.Margin.Left, Container.Margin.Top) : _GetUsualPlace(size, area), isPlaced); // it doesn't wander without need
        if (Container.Margin.Left == place.X && Container.Margin.Top == place.Y) return;
        Container.Margin = new(place.X, place.Y, 0, 0);
        (ShowClip, HideClip) = place.Y > area.Height / 2 ? ("Rise", "Sink") : ("Show", "Hide");
    }

    async Task _CloseLater(Func<double> seconds)
    {
        var (shown, held) = (++_shown, 0.0);
        for (var passed = 0.0; passed < seconds(); passed += SecondsBetweenLooks)
        {
            await Wait(SecondsBetweenLooks);
            if (shown != _shown || IsWindowCloseCalled()) return;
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
