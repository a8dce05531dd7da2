using Avalonia;
using Avalonia.Media;

namespace Quillmoor.Table.Talk;

/// <summary>The picture of an emoji or a gift. One whose sheet has several frames can move.</summary>
public sealed class TablePurchaseItemCtrl : UISpriteAnimatorCtrl
{
    const double PauseBetweenLoops = 1;

    string? _url;

    /// <summary>Shows the first frame, or all of them again and again.</summary>
    /// <param name="ware">What to show.</param>
    /// <param name="itemSize">The length of the shorter side.</param>
    /// <param name="isPlaying">Whether it moves at once.</param>
    /// <param name="isSmall">Whether the small sheet will do, if there is one.</param>
    public void UpdateTransform(TableWare ware, double itemSize, bool isPlaying = false, bool isSmall = false)
    {
        (Width, Height) = (itemSize, itemSize);
        (Pose.Of(this).Scale, Pose.Of(this).Position) = (ware.Scale, new Point() + ware.Shift * itemSize);
        var url = isSmall && Util.GetThumbUrl(ware.Item, "th_s") is { Length: > 0 } small ? small : Util.GetThumbUrl(ware.Item);
        SetOptions(_FramesOf(ware) with { playOnAwake = isPlaying, loopDelay = PauseBetweenLoops });
        if (url == _url) return;
        _url = url;
        Source = null;
        if (string.IsNullOrEmpty(url)) _Show(null, ware, itemSize);
        else Textures.Preload(url, () => Textures.Load(url, sheet =>
        {
            if (!IsDestroyed && url == _url) _Show(sheet, ware, itemSize);
        }));
    }

    /// <summary>Plays the frames once.</summary>
    public void PlayOnce(TableWare ware, Action onEnd) =>
        SetOptions(_FramesOf(ware) with { stopLoop = true, stopLoopCount = 1, onFinishLoop = onEnd });

    static UISpriteAnimatorOptions _FramesOf(TableWare ware) => new()
    {
        numberOfColumns = ware.Columns, numberOfRows = ware.Rows, frameCount = ware.Frames, fps = ware.FramesPerSecond,
    };

    /// <summary>A ware whose picture is missing can still be bought: something festive stands for it.</summary>
    void _Show(IImage? sheet, TableWare ware, double itemSize)
    {
        if (sheet is null)
        {
            SetOptions(new UISpriteAnimatorOptions());
            Source = TextPictures.FindEmoji("🎉");
            return;
        }
        Source = sheet;
        (Width, Height) = ware.SizeOf(sheet.Size, itemSize);
    }
}
