using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>The nine layers of windows, the last on top.</summary>
public sealed class WindowLayers : Panel
{
    public WindowLayers() => Renew();

    /// <summary>Ends all windows and begins with empty layers, as at the start of the game.</summary>
    public void Renew()
    {
        Util.DestroyChildren(this);
        Children.AddRange(
        [
            new SceneOverlayManager(), new SceneTopOverlayManager(), new WindowOverlayBackManager(), new MetroOverlayManager(), new WindowOverlayManager(),
            new TutorialOverlayManager(), new NotificationOverlayManager(), new EffectsOverlayManager(), new SystemOverlayManager(),
        ]);
    }
}
