/*
 * Shows one ButtonSetButtonOptions as a button with optional caption, icon, picture and badge, and
 * reports its clicks and drags to the ButtonSetCtrl above it. _SetOptions writes an item into the
 * parts and skips the optional ones that the template lacks. Which button is selected is decided
 * by the set; a row only displays it. Pointer handlers measure the way between press and release,
 * and _wasDragged carries the verdict to the Click that follows.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.Media;

namespace Quillmoor.Ui.Buttons;

/// <summary>A button of a set. While it is selected its template may style it with ":selected".</summary>
public class ButtonSetButtonCtrl : DataListItemCtrl<ButtonSetButtonOptions>
{
    [Part] protected readonly Button Button = null!;
    [Part] protected readonly TextBlock? Text = null;
    [Part] protected readonly PathIcon? Icon = null;
    [Part] protected readonly ImageItemCtrl? Image = null;
    [Part] protected readonly TextBlock? NotificationText = null;

    Point _dragPoseStart;
    /// <summary>
    /// Written at each release and read by the Click after it, so that a drag doesn't also count as
    /// a click.
    /// </summary>
    bool _wasDragged;

    public ButtonSetButtonOptions? Data { get; private set; }

    /// <summary>Called by the button; a view may do something else instead.</summary>
    public virtual void OnClickButton() => Up<ButtonSetCtrl>()?.OnClickButton(this);

    public void UpdateTabBadge(long count)
    {
        if (NotificationText is not { Parent: Control badge }) return;
        NotificationText.Text = $"{count}";
        // Only a badge that was hidden pops up: from 0 to 3 it grows from 0.4 to full size, from 3
        // to 5 just the number changes.
        var isNew = !badge.IsVisible && count > 0;
        badge.IsVisible = count > 0;
        if (isNew && IsLoaded) Run(() => Animate(0.3, null, share => Pose.Of(badge).Scale = 0.4 + 0.6 * share));
    }

    /// <summary>Turns a state of the template's styles on or off: "Selected" is ":selected".</summary>
    public void SetButtonState(string state, bool value) => ((IPseudoClasses)Classes).Set($":{state.ToLowerInvariant()}", value);

    public void ActivatButton() => Button.IsEnabled = true;

    public void DeActivatButton() => Button.IsEnabled = false;

    protected override void OnCreated()
    {
        Button.Click += (_, _) =>
        {
            if (!_wasDragged) OnClickButton();
            _wasDragged = false;
        };
        // Tunnel handlers run before the button's own, so the release is judged before the button
        // raises Click from it.
        Button.AddHandler(PointerPressedEvent, (_, e) => _dragPoseStart = e.GetPosition(null), RoutingStrategies.Tunnel);
        Button.AddHandler(PointerReleasedEvent, (_, e) => _OnEndDrag(e.GetPosition(null) - _dragPoseStart), RoutingStrategies.Tunnel);
    }

    protected override void _SetOptions(ButtonSetButtonOptions item)
    {
        // _ShowCount reads Data without a null check, so this comes before it.
        Data = item;
        IsVisible = item.visible;
        Button.IsEnabled = item.interactable;
        SetButtonState("Selected", item.selected);
        // -1 leaves the size as it stands.
        if (item.width != -1) Width = item.width;
        if (item.height != -1) Height = item.height;
        _ShowCaption(item);
        _ShowPictures(item);
        _ShowCount();
        if (item.badgeCountKey != "") Follow(User.instance.AtomicChanged, _ShowCount);
    }

    void _ShowCount() => UpdateTabBadge(Data!.badgeCountKey == "clrwc" ? User.instance.atomic.clanRewardCount : Data.badgeCount);

    /// <summary>
    /// Without a set above it no movement is a drag, and the click goes through.
    /// </summary>
    void _OnEndDrag(Vector way) => _wasDragged = Up<ButtonSetCtrl>()?.OnDrag(way.X) ?? false;

    void _ShowCaption(ButtonSetButtonOptions item)
    {
        AutomationProperties.SetName(Button, RichText.Strip(item.text));
        if (Text is null) return;
        Text.IsVisible = !string.IsNullOrEmpty(item.text);
        RichText.Show(Text, item.text);
        if (item.changeTextStyle) Text.FontWeight = item.selected ? FontWeight.Bold : FontWeight.SemiBold;
    }

    void _ShowPictures(ButtonSetButtonOptions item)
    {
        if (Icon is not null)
        {
            Icon.Data = IconNames.Find(item.iconSprite);
            Icon.IsVisible = Icon.Data is not null;
            if (item.iconPreferredHeight != -1) Icon.Width = Icon.Height = item.iconPreferredHeight;
        }
        if (Image is null) return;
        Image.IsVisible = !string.IsNullOrEmpty(item.iconUrl);
        if (Image.IsVisible) Image.SetUrl(item.iconUrl, true);
    }
}

/// <summary>A tab.</summary>
public class TabsWidgetTabCtrl : ButtonSetButtonCtrl;
