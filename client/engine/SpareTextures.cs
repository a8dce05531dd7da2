using Avalonia;
using Avalonia.Media;
using Avalonia.Rendering.SceneGraph;
using Avalonia.Skia;

namespace Quillmoor.Engine;

/// <summary>
/// Gives back what the graphics card keeps of pictures that have left the screen, such as those of a <see cref="StillLayer"/>. On
/// Linux and macOS they leave while OpenGL doesn't listen: what finds no <see cref="Room"/> among the spare ones then is lost until
/// the game ends. This lies under all that the window shows, and so has a part in each frame.
/// </summary>
public sealed class SpareTextures : DrawnControl
{
    /// <summary>In bytes: more than all that leaves the largest screen at once.</summary>
    public const long Room = 1 << 30;

    const long MillisecondsToKeep = 5_000; // the next screen needs some of the same size

    protected override void Draw(DrawingContext context)
    {
        if (!OperatingSystem.IsWindows()) context.Custom(new Cleaning(new Rect(Bounds.Size)));
    }

    sealed record Cleaning(Rect Bounds) : ICustomDrawOperation
    {
        public void Render(ImmediateDrawingContext context)
        {
            if (context.TryGetFeature<ISkiaSharpApiLeaseFeature>() is not { } drawing) return;
            using var lease = drawing.Lease();
            lease.GrContext?.PurgeUnusedResources(MillisecondsToKeep);
        }

        public bool HitTest(Point point) => false;

        public bool Equals(ICustomDrawOperation? other) => Equals(other as Cleaning);

        public void Dispose() { }
    }
}
