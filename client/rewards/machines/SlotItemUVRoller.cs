using Avalonia.Animation.Easings;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Machines;

/// <summary>One reel of the slot machine.</summary>
public sealed class SlotItemUVRoller : BaseComponent
{
    /// <summary>The symbols in the order of their numbers.</summary>
    public const string Symbols = "Quill Moon Gem Lantern Inkwell Heather Clover";

    /// <summary>The reel's own turns before it stops.</summary>
    const int WholeTurns = 10;

    // it runs a little beyond its stop and falls back
    const double RunShare = 0.94, Beyond = 0.32;

    // symbols in a second: below the first one they are sharp, above the second one smeared
    const double SharpBelow = 5, SmearedAbove = 14;

    static readonly Momentum _run = new(0.1, 0.55, 1);
    static readonly Easing _fallBack = new BackEaseOut();

    [Part] readonly ReelArt _image = null!;

    int _turn;

    public static int SymbolCount { get; } = Symbols.Split(' ').Length;

    /// <summary>Sharp at rest; while it turns the symbols come from these pictures.</summary>
    public SymbolPictures? Pictures { get; set; }

    /// <summary>The symbol in the middle.</summary>
    public int Stop
    {
        get => (int)(((long)Math.Round(_image.Turn) % SymbolCount + SymbolCount) % SymbolCount);
        set => _image.Turn = value;
    }

    /// <summary>Ends a turn at once; <see cref="RollOver"/> then ends with the next frame.</summary>
    public void Brake() => _turn++;

    /// <summary>Turns down to a symbol and ends when it stands.</summary>
    public async Task RollOver(int index, double seconds)
    {
        var turn = ++_turn;
        var from = (double)Stop;
        var way = WholeTurns * SymbolCount + ((from - index) % SymbolCount + SymbolCount) % SymbolCount;
        var (before, last) = (Timeline.Now, from);
        _image.Pictures = Pictures;
        var turning = Animate(seconds, new LinearEasing(), share =>
        {
            if (turn != _turn) return;
            _image.Turn = from - _WayAt(share, way);
            if (Timeline.Now <= before) return;
            var speed = Math.Abs(_image.Turn - last) / (Timeline.Now - before).TotalSeconds;
            _image.Blur = Math.Clamp((speed - SharpBelow) / (SmearedAbove - SharpBelow), 0, 1);
            (before, last) = (Timeline.Now, _image.Turn);
        });
        while (!turning.IsCompleted && turn == _turn) await NextFrame();
        if (turn == _turn) await turning;
        (_image.Turn, _image.Blur, _image.Pictures) = (index, 0, null);
    }

    protected override void OnCreated() => _image.Symbols = Symbols;

    static double _WayAt(double share, double way) => share < RunShare
        ? _run.WayAt(share / RunShare) * (way + Beyond)
        : way + Beyond * (1 - _fallBack.Ease((share - RunShare) / (1 - RunShare)));
}
