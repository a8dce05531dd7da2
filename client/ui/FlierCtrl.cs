using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Ui;

public record FlierOptions : ClosableWindowOptions
{
    /// <summary>May hold markup.</summary>
    public string? message { get; init; }
}

/// <summary>A short message that goes by itself, sooner when another one waits.</summary>
public sealed class FlierCtrl : ClosableWindowCtrl<FlierOptions>
{
    const double SecondsOnScreen = 3, SecondsWhenOthersWait = 1.8, SecondsBetweenLooks = 0.2, Top = 28;

    [Part] readonly TextBlock _message = null!;
    [Part] readonly NoticeBox _box = null!;

    int _messages;

    protected override void _SetOptions(FlierOptions options)
    {
        RichText.Show(_message, options.message);
        _Place();
        SoundController.instance.Play("woosh_quick");
        Run(_CloseLater);
    }

    /// <summary>At the top, unless a title or a button is there.</summary>
    void _Place()
    {
        _box.Measure(Size.Infinity);
        var (size, area) = (_box.DesiredSize, (this.GetVisualParent() as Control)?.Bounds.Size ?? default);
        var place = NoticePlace.Find(this, size, new(Math.Max(0, (area.Width - size.Width) / 2), Top));
        if (Margin.Left == place.X && Margin.Top == place.Y) return;
        Margin = new(place.X, place.Y, 0, 0);
        (ShowClip, HideClip) = place.Y > area.Height / 2 ? ("Rise", "Sink") : ("Show", "Hide");
    }

    async Task _CloseLater()
    {
        var message = ++_messages;
        for (var shown = 0.0; shown < (SystemOverlayManager.instance.Messages.HasNext ? SecondsWhenOthersWait : SecondsOnScreen); shown += SecondsBetweenLooks)
        {
            await Wait(SecondsBetweenLooks);
            if (message != _messages || IsWindowCloseCalled()) return;
            _Place(); // a window may have opened beneath it
        }
        SoundController.instance.Play("woosh_quick");
        Close();
    }
}
