using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>The screens of the scene: what lies over the lobby or the table, such as its control bar.</summary>
public sealed class SceneOverlayManager : BaseWindowManager
{
    public SceneOverlayManager() => instance = this;

    public static SceneOverlayManager instance { get; private set; } = null!;

    /// <summary>The lobby or the table, which lies beneath all layers.</summary>
    public Control? Scene { get; set; }

    public override void StopRender()
    {
        base.StopRender();
        Scene?.IsVisible = false;
    }

    public override void ResumeRender()
    {
        base.ResumeRender();
        Scene?.IsVisible = true;
    }
}

/// <summary>Windows over the screens of the scene, such as tournaments and buddies.</summary>
public sealed class SceneTopOverlayManager : BaseWindowManager
{
    public SceneTopOverlayManager() => instance = this;

    public static SceneTopOverlayManager instance { get; private set; } = null!;

    protected override bool StaysAboveMoves => true;
}

/// <summary>Large windows of a feature, such as the leaderboard.</summary>
public sealed class WindowOverlayBackManager : BaseWindowManager
{
    public WindowOverlayBackManager() => instance = this;

    public static WindowOverlayBackManager instance { get; private set; } = null!;

    protected override bool StaysAboveMoves => true;
}

/// <summary>Ordinary pop-up windows.</summary>
public sealed class WindowOverlayManager : BaseWindowManager
{
    public WindowOverlayManager() => instance = this;

    public static WindowOverlayManager instance { get; private set; } = null!;

    protected override bool StaysAboveMoves => true;

    protected override void _ShowWindow(BaseWindowManagerCacheItem entry)
    {
        MetroOverlayManager.instance.LieUnderWindow();
        base._ShowWindow(entry);
    }
}

/// <summary>What the player acts with at the table, and what explains it.</summary>
public sealed class TutorialOverlayManager : BaseWindowManager
{
    public TutorialOverlayManager() => instance = this;

    public static TutorialOverlayManager instance { get; private set; } = null!;
}

/// <summary>Notices of the table's connection, invitations.</summary>
public sealed class NotificationOverlayManager : BaseWindowManager
{
    public NotificationOverlayManager() => instance = this;

    public static NotificationOverlayManager instance { get; private set; } = null!;
}

/// <summary>Loading, transitions, rewards on their way.</summary>
public sealed class EffectsOverlayManager : BaseWindowManager
{
    public EffectsOverlayManager() => instance = this;

    public static EffectsOverlayManager instance { get; private set; } = null!;
}

/// <summary>What must be seen whatever else is open: questions, banners of the connection.</summary>
public sealed class SystemOverlayManager : BaseWindowManager
{
    public SystemOverlayManager() => instance = this;

    public static SystemOverlayManager instance { get; private set; } = null!;

    /// <summary>A question at the table leaves the game in sight.</summary>
    protected override IViewTemplate<WindowMaskCtrl> Mask => R.data.coreWindows.WindowMask;
}
