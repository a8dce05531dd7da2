using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Ui.Panels;

public record MetroWindowOptions : ScrollWindowOptions
{
    public MetroWindowOptions() => closeOnMaskClick = true;

    /// <summary>Whether back leads to the panel before this one.</summary>
    public bool InBuiltBackButton { get; init; } = true;
    /// <summary>Widgets above the content; they don't scroll.</summary>
    public IReadOnlyList<ClosableWindowOptionsWidget> widgetsStatic { get; init; } = [];
    /// <summary>Widgets below the content; they don't scroll.</summary>
    public IReadOnlyList<ClosableWindowOptionsWidget> widgetsStaticBottom { get; init; } = [];
}

/// <summary>A side panel that slides in from the edge.</summary>
public class MetroWindowCtrl : ScrollWindowCtrl
{
    [Part] protected readonly Button? BackButton = null;
    [Part] protected readonly Panel? ContentGroupStatic = null;
    [Part] protected readonly Panel? ContentGroupStaticBottom = null;
    /// <summary>Lies behind a window in the middle; a press on it closes the window.</summary>
    [Part] protected readonly Control? Mask = null;
    /// <summary>Holds a window in the middle.</summary>
    [Part] protected readonly Panel? Place = null;

    readonly List<BaseComponent> _instancesStatic = [];
    Action<MetroWindowCtrl>? _onClickBack;

    /// <summary>Leads to the panel before this one. No handler is registered twice.</summary>
    public event Action<MetroWindowCtrl>? OnClickBack
    {
        add => _onClickBack = _onClickBack - value + value;
        remove => _onClickBack -= value;
    }

    /// <summary>It is a window in the middle and no panel at the edge.</summary>
    internal bool IsInMiddle => Place is not null;

    /// <summary>It reaches down to the player's moves; a box that hangs somewhere at the table leaves more room.</summary>
    internal bool EndsAboveMoves => VerticalAlignment == VerticalAlignment.Stretch;

    public bool IsInBuiltBackButton() => GetOptions() is MetroWindowOptions { InBuiltBackButton: true };

    public virtual void OnClickBackButton() => GoBack();

    public override void Close()
    {
        base.Close();
        MetroOverlayManager.instance.ShadeLobby(); // as it goes, not when it has gone
    }

    public void GoBack() => _onClickBack?.Invoke(this);

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is MetroWindowOptions own) _SetOptions(own);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        BackButton?.Click += (_, _) => OnClickBackButton();
        Mask?.Tapped += (_, _) => Close();
        Follow(AboveMoves.Changed, KeepAboveMoves);
        KeepAboveMoves();
        this.WhenPressedBeside(OnClickWindowMask);
    }

    internal void KeepAboveMoves()
    {
        if (Place is not null) AboveMoves.Draw(Place, AboveMoves.Scale);
        else if (EndsAboveMoves) Margin = new Thickness(0, 0, 0, AboveMoves.Height);
        Classes.Set("cut", AboveMoves.Height > 0);
    }

    void _SetOptions(MetroWindowOptions options)
    {
        var leadsBack = options.InBuiltBackButton && MetroOverlayManager.instance.GetWindowCount() > 1;
        BackButton?.IsVisible = leadsBack;
        Classes.Set("first", !leadsBack);
        if (ContentGroupStatic is not null) _RenderWidgetItems(ContentGroupStatic, options.widgetsStatic, _instancesStatic);
        if (ContentGroupStaticBottom is not null)
            _RenderWidgetItems(ContentGroupStaticBottom, options.widgetsStaticBottom, _instancesStatic);
    }
}

/// <summary>A side panel with options of its own kind.</summary>
public abstract class MetroWindowCtrl<TOptions> : MetroWindowCtrl where TOptions : ClosableWindowOptions
{
    /// <summary>What the panel shows now.</summary>
    protected TOptions? Options => GetOptions() as TOptions;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is TOptions own) _SetOptions(own);
    }

    protected abstract void _SetOptions(TOptions options);
}

public sealed record InventoryMetroWindowOptions : MetroWindowOptions
{
    public Action? OnClickCloseButton { get; init; }
    public Action? OnClickBackButton { get; init; }
}

/// <summary>A side panel that lets its opener decide where back leads.</summary>
public sealed class InventoryMetroWindowCtrl : MetroWindowCtrl
{
    InventoryMetroWindowOptions? Options => GetOptions() as InventoryMetroWindowOptions;

    public override void OnClickBackButton() => Options?.OnClickBackButton?.Invoke();

    public override void Close()
    {
        if (IsWindowCloseCalled()) return;
        base.Close();
        Options?.OnClickCloseButton?.Invoke();
    }
}
