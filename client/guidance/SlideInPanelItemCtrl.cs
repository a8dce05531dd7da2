/*
 * Holds what notices have in common, their options and the base control that SlideInPanelCtrl
 * creates and fills through SetOptions, along with the notice for gained experience.
 */
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Guidance;

/// <summary>What a notice shows.</summary>
public record SlideInPanelItemOptions : BaseComponentOptions
{
    /// <summary>Seconds until it goes by itself.</summary>
    public double hideInterval { get; init; } = 4;

    /// <summary>
    /// When false, the panel ignores hideInterval and stays until something closes it.
    /// </summary>
    public bool autoHide { get; init; } = true;
}

/// <summary>The base of all notices.</summary>
public abstract class SlideInPanelItemCtrl : BaseComponent
{
    [Part] protected readonly TextBlock? Message = null;
    [Part] protected readonly TextBlock? Number = null;

    /// <summary>Where a press on it leads; nowhere if null.</summary>
    public virtual Action? Visit => null;

    /// <summary>
    /// Looks upwards for the panel around it; outside of one, nothing happens.
    /// </summary>
    public virtual void Close() => this.FindAncestorOfType<SlideInPanelCtrl>()?.Close();
}

public sealed record SlideInPanelItemXpGainOptions(long xpDelta) : SlideInPanelItemOptions;

public sealed class SlideInPanelItemXpGainCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Avatar _player = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // Options of another kind leave the parts below untouched.
        if (options is not SlideInPanelItemXpGainOptions own) return;
        _player.ShowPlayer(User.instance);
        (_player.Level, _player.Progress) = ($"{User.instance.stats.level}", User.instance.GetLevelProgress());
        Message!.Text = Term("notifications/xp_gained_message", ("0", own.xpDelta));
        Number!.Text = $"+{own.xpDelta:N0}";
    }
}
