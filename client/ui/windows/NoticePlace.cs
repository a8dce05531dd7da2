using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Controls.Primitives;
using Avalonia.VisualTree;
using Quillmoor.Art;

namespace Quillmoor.Ui.Windows;

/// <summary>Finds where a notice lies over no title, no button, no card and no other notice.</summary>
static class NoticePlace
{
    const double Border = 16, Step = 4, Distance = 5;

    /// <summary>What lies so near is covered by this part only: in a narrow gap a notice rather touches both sides.</summary>
    const double Nearness = 0.05;

    /// <summary>How many units of way a covered one is worth. A row of a list, what stands aside and a place for cards can be read a moment later; the way out of a window can't wait.</summary>
    const double CostOfCover = 1000, CostOfRow = 50;

    /// <summary>Wider than this many times its height an item of a list is a row and not a card.</summary>
    const double RowShape = 4;

    /// <summary>From this width on a cup or an emblem is what a window shows, and no small sign.</summary>
    const double LargePicture = 100;

    /// <summary>So much of itself may lie over something before it leaves a place: one that jumps to and fro can't be pressed.</summary>
    const double Tolerated = 0.02;

    /// <param name="notice">The window that shows the notice.</param>
    /// <param name="size">What is seen of it.</param>
    /// <param name="wanted">Where it lies when nothing is there.</param>
    /// <param name="isThere">The player sees it there already.</param>
    /// <returns>Its left upper corner on the layer.</returns>
    public static Point Find(ClosableWindowCtrl notice, Size size, Point wanted, bool isThere)
    {
        if (notice.FindAncestorOfType<WindowLayers>() is not { Bounds: { Width: > 0 } area } layers) return wanted;
        var last = new Point(area.Width - size.Width - Border, area.Height - size.Height - Border);
        wanted = new(Math.Max(0, Math.Min(wanted.X, last.X)), Math.Max(0, Math.Min(wanted.Y, last.Y))); // the window may have become smaller
        var taken = new List<(Rect Place, double Cost)>();
        _Collect(layers, notice, taken);
        double AddCover(List<(Rect Place, double Cost)> taken, Point place, double cost, double most)
        {
            var box = new Rect(place, size);
            var around = box.Inflate(Distance);
            for (var i = 0; i < taken.Count && cost < most; i++)
            {
                var (part, partCost) = taken[i];
                if (part.Right <= around.Left || part.Left >= around.Right) continue;
                cost += (_Area(part.Intersect(box)) + Nearness * _Area(part.Intersect(around))) * partCost;
            }
            return cost;
        }
        var cover = AddCover(taken, wanted, 0, double.MaxValue);
        if (cover <= (isThere ? Tolerated * size.Width * size.Height * CostOfCover : 0)) return wanted;

        // as near to an edge and to the wanted place as can be: what counts lies in the middle
        var (best, least) = (wanted, cover);
        foreach (var y in _Steps(last.Y))
        {
            var beside = taken.FindAll(part => part.Place.Bottom > y - Distance && part.Place.Top < y + size.Height + Distance);
            foreach (var x in _Steps(last.X))
            {
                var cost = 2 * Math.Min(y, last.Y - y) + Math.Abs(x - wanted.X) / 2;
                if (cost >= least || (cost = AddCover(beside, new(x, y), cost, least)) >= least) continue;
                (best, least) = (new(x, y), cost);
            }
        }
        return best;
    }

    /// <summary>The one place of notices at a table: left of the dealer's face and above all seats, where the player's rank stands at other times.</summary>
    /// <param name="area">The size of the layer.</param>
    public static Rect AtTable(Size area)
    {
        const double left = 212, top = 10, height = 80, halfFace = 52;
        return new(left, top, Math.Max(0, area.Width / 2 - halfFace - left), height);
    }

    /// <summary>Whether no window lies at a place of the table, nor another notice over it. The table itself keeps it free.</summary>
    public static bool IsFree(ClosableWindowCtrl notice, Rect place)
    {
        if (notice.FindAncestorOfType<WindowLayers>() is not { } layers) return true;
        var own = layers.LayersFromTop.First(layer => layer.IsVisualAncestorOf(notice));
        var taken = new List<(Rect Place, double Cost)>();
        foreach (var layer in layers.LayersFromTop.Where(layer => layer is not SceneOverlayManager))
        {
            foreach (var child in layer.Overlay.Children.Where(child => child != notice && child.IsEffectivelyVisible && (layer.ZIndex > own.ZIndex || child.FindDescendantOfType<NoticeBox>() is null)))
                _CollectIn(child, layers, taken);
        }
        return !taken.Exists(part => part.Place.Intersects(place));
    }

    static IEnumerable<double> _Steps(double last)
    {
        for (var place = Border; place < last; place += Step) yield return place;
        yield return last;
    }

    /// <summary>What can be pressed and what is read first, such as a plate with figures and switches, from the top-most window down to the mask that dims all below.</summary>
    static void _Collect(WindowLayers layers, ClosableWindowCtrl notice, List<(Rect Place, double Cost)> taken)
    {
        foreach (var layer in layers.LayersFromTop)
        {
            foreach (var child in layer.Overlay.Children.Reverse().Where(child => child != notice && child.IsEffectivelyVisible))
            {
                if (child is WindowMaskCtrl) return;
                _CollectIn(child, layers, taken);
                if (child is ClosableWindowCtrl { CoversScene: true }) return;
            }
        }
    }

    static void _CollectIn(Visual part, WindowLayers layers, List<(Rect Place, double Cost)> taken)
    {
        if (!part.IsVisible || part.Opacity == 0 || part is Canvas { IsHitTestVisible: false }) return; // on a canvas things only fly by
        if (part is ClosableWindowCtrl { TitleLine: { } title }) _TryAdd(title, layers, taken);
        if (part is Button or TextBox or Slider or ComboBox or TabStripItem or ListBoxItem or DataListItemCtrl and not WidgetItemCtrl or CardArt or CardRowArt or HandArt or TrophyArt { Width: >= LargePicture } or LeagueArt { Width: >= LargePicture } or IReadAtGlance or ContentPresenter { Name: "PART_HeaderPresenter" }
            || part.Classes.Contains("headline") || part.Classes.Contains("plate"))
        {
            var isTaken = _TryAdd(part, layers, taken);
            if (isTaken && part is not Seat) return; // whose cards, and the place where they will lie, are beside him
        }
        foreach (var child in part.GetVisualChildren()) _CollectIn(child, layers, taken);
    }

    /// <summary>False for what is so large that only its parts count, such as a long menu; and a press beside everything is no button.</summary>
    static bool _TryAdd(Visual part, WindowLayers layers, List<(Rect Place, double Cost)> taken)
    {
        if (part.TransformToVisual(layers) is not { } way) return false;
        var rect = new Rect(part.Bounds.Size).TransformToAABB(way);
        if (_Area(rect) >= _Area(layers.Bounds) / 4) return false;
        var isRow = part is DataListItemCtrl or ListBoxItem && rect.Width > rect.Height * RowShape;
        var isWaiting = part is HandArt { Cards: null or "" }; // nothing lies there before the next hand
        taken.Add((rect, isRow || isWaiting || part.Classes.Contains("aside") ? CostOfRow : CostOfCover));
        return true;
    }

    static double _Area(Rect rect) => rect.Width * rect.Height;
}

/// <summary>No notice lies over it: another notice, the board, a bet.</summary>
interface IReadAtGlance;

/// <summary>A part of a picture that notices keep free.</summary>
public sealed class FreeOfNotices : Control, IReadAtGlance;

/// <summary>Holds what a notice shows.</summary>
public sealed class NoticeBox : Panel, IReadAtGlance;
