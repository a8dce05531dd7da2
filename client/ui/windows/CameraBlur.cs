using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Rendering.Composition;

namespace Quillmoor.Ui.Windows;

/// <summary>Takes pictures of the screen, to lie blurred behind windows.</summary>
static class CameraBlur
{
    /// <summary>A picture of all that is drawn now; none where nothing is drawn.</summary>
    public static async Task<Bitmap?> TakeBlurSnapShot(Visual camera)
    {
        if (ElementComposition.GetElementVisual(camera) is not { } visual) return null;
        try
        {
            return await visual.Compositor.CreateCompositionVisualSnapshot(visual, 1);
        }
        catch (InvalidOperationException)
        {
            // the screen has gone meanwhile
            return null;
        }
    }
}
