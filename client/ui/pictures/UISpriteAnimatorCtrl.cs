using Avalonia;
using Avalonia.Media;

namespace Quillmoor.Ui.Pictures;

public sealed record UISpriteAnimatorOptions : BaseComponentOptions
{
    public int numberOfColumns { get; init; } = 1;
    public int numberOfRows { get; init; } = 1;
    /// <summary>The frames in use, counted from the upper left.</summary>
    public int frameCount { get; init; } = 1;
    public int fps { get; init; } = 1;
    public int initialFrameCount { get; init; }
    public bool playOnAwake { get; init; } = true;
    public bool loop { get; init; } = true;
    public bool stopLoop { get; init; }
    /// <summary>The number of loops after which <see cref="onFinishLoop"/> is called.</summary>
    public int stopLoopCount { get; init; }
    /// <summary>Seconds before each repeat.</summary>
    public double loopDelay { get; init; }
    public Action? onFinishLoop { get; init; }
}

/// <summary>Plays a sheet of pictures, a grid of frames of the same size. Set the sheet with <see cref="Source"/>.</summary>
public class UISpriteAnimatorCtrl : BaseComponent<UISpriteAnimatorOptions>
{
    readonly SpriteSheetImage _sheet = new();
    readonly EndlessMotion _motion;
    int _loopCount;
    bool _isPlaying;

    public UISpriteAnimatorCtrl()
    {
        VisualChildren.Add(_sheet);
        LogicalChildren.Add(_sheet);
        _motion = new EndlessMotion(this, _Play);
    }

    public IImage? Source
    {
        get => _sheet.Source;
        set => _sheet.Source = value;
    }

    public int CurrentFrame { get; private set; }

    /// <summary>The part of the sheet that a frame takes, as shares of its width and height from the upper left.</summary>
    public static Rect GetFrame(int frame, int columns, int rows) =>
        new((double)(frame % columns) / columns, (double)(frame / columns) / rows, 1.0 / columns, 1.0 / rows);

    /// <summary>Goes on from the present frame.</summary>
    public void Play()
    {
        _isPlaying = true;
        _Draw();
        _motion.Restart();
    }

    /// <summary>Stops and shows nothing.</summary>
    public void Stop()
    {
        _isPlaying = false;
        _motion.Stop();
        _sheet.Frame = default;
    }

    protected override void _SetOptions(UISpriteAnimatorOptions options)
    {
        CurrentFrame = options.initialFrameCount;
        _loopCount = 0;
        _Draw();
        if (options.playOnAwake) Play();
    }

    async Task _Play(CancellationToken end)
    {
        var options = Options;
        while (_isPlaying && options is { fps: > 0, frameCount: > 1 })
        {
            await Timeline.Wait(1.0 / options.fps, end);
            if (CurrentFrame < options.frameCount - 1)
            {
                CurrentFrame++;
            }
            else
            {
                if (!options.loop) return;
                _loopCount++;
                if (options is { stopLoop: true, onFinishLoop: { } finish } && _loopCount == options.stopLoopCount)
                {
                    finish(); // the last frame stays while the caller ends the show
                    return;
                }
                if (options.loopDelay > 0) await Timeline.Wait(options.loopDelay, end);
                CurrentFrame = 0;
            }
            _Draw();
        }
    }

    void _Draw() => _sheet.Frame = GetFrame(CurrentFrame, Options?.numberOfColumns ?? 1, Options?.numberOfRows ?? 1);

    /// <summary>Draws one frame of a sheet.</summary>
    sealed class SpriteSheetImage : DrawnControl
    {
        public IImage? Source
        {
            get;
            set
            {
                field = value;
                InvalidateVisual();
            }
        }

        public Rect Frame
        {
            get;
            set
            {
                field = value;
                InvalidateVisual();
            }
        }

        protected override void Draw(DrawingContext context)
        {
            if (Source is not { } sheet || Frame == default) return;
            var (width, height) = (sheet.Size.Width, sheet.Size.Height);
            var part = new Rect(Frame.X * width, Frame.Y * height, Frame.Width * width, Frame.Height * height);
            var scale = Math.Min(Bounds.Width / part.Width, Bounds.Height / part.Height);
            context.DrawImage(sheet, part, new Rect(Bounds.Size).CenterRect(new Rect(part.Size * scale)));
        }
    }
}

/// <summary>The same, set up in a template.</summary>
public sealed class UISpriteSheet : UISpriteAnimatorCtrl
{
    public int numberOfColumns { get; set; } = 1;
    public int numberOfRows { get; set; } = 1;
    public int frameCount { get; set; } = 1;
    public int fps { get; set; } = 1;
    public int initialFrameCount { get; set; }
    public bool loop { get; set; } = true;
    public bool playOnAwake { get; set; } = true;

    protected override void OnInitialized()
    {
        base.OnInitialized();
        SetOptions(new UISpriteAnimatorOptions
        {
            numberOfColumns = numberOfColumns, numberOfRows = numberOfRows, frameCount = frameCount, fps = fps,
            initialFrameCount = initialFrameCount, loop = loop, playOnAwake = playOnAwake,
        });
    }
}
