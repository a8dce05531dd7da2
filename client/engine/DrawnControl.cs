using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Threading;

namespace Quillmoor.Engine;

/// <summary>
/// A control that draws itself. When that fails, the failure is reported once and the control's place stays empty, until it
/// can be drawn again. A failing <see cref="Render"/> would stop the picture of the whole window instead.
/// </summary>
public abstract class DrawnControl : Control
{
    bool _hasFailed, _isReported;

    public sealed override void Render(DrawingContext context)
    {
        try
        {
            if (_hasFailed) _Try();
            Draw(context);
            _hasFailed = false;
        }
        catch (Exception e)
        {
            if (!_hasFailed) Dispatcher.UIThread.Post(InvalidateVisual); // half a picture is there already
            _hasFailed = true;
            if (_isReported) return;
            _isReported = true;
            Dispatcher.UIThread.Post(() => GameClock.Main.Run(() => Task.FromException(e)));
        }
    }

    /// <summary>Called whenever the control has to be drawn anew.</summary>
    protected abstract void Draw(DrawingContext context);

    /// <summary>Draws where nobody sees it, so that what still fails doesn't flicker.</summary>
    void _Try()
    {
        using var drawing = new DrawingGroup().Open();
        Draw(drawing);
    }
}
