/*
 * Lets testers flip settings and modes of the running client with toggle switches. The base class
 * shows the current state from IsOn when the panel is created, then hands each click to
 * OnSelectToggleButton. The subclasses start or stop a service, or store "1" or "0" in the
 * player's local settings. The texture panel has two dependent switches, so it does its own wiring
 * and also changes __Config, which takes effect without reading the settings again.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa.Testing;

/// <summary>A panel of the testers' window with one switch.</summary>
public abstract class UnitTestSwitchPanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly ToggleSwitch _toggleButton = null!;

    /// <summary>
    /// Read once on creation; a change made elsewhere afterwards does not move the switch.
    /// </summary>
    protected abstract bool IsOn { get; }

    public abstract void OnSelectToggleButton(bool selected);

    protected override void OnCreated()
    {
        _toggleButton.IsChecked = IsOn;
        // Click is raised by the user and not by setting IsChecked above, so opening a panel never
        // runs its action. An undetermined state (null) counts as off.
        _toggleButton.Click += (_, _) => OnSelectToggleButton(_toggleButton.IsChecked == true);
    }
}

public sealed class UnitTestAutomationPanelCtrl : UnitTestSwitchPanelCtrl
{
    protected override bool IsOn => AutomationController.instance.active;

    public override void OnSelectToggleButton(bool selected)
    {
        if (selected) AutomationController.instance.StartAutomation();
        else AutomationController.instance.StopAutomation();
    }
}

public sealed class UnitTestLogAnalyticsEventPanelCtrl : UnitTestSwitchPanelCtrl
{
    protected override bool IsOn => User.instance.settings.devLogAnalyticsEvents;

    public override void OnSelectToggleButton(bool selected) =>
        User.instance.settings.UpdateLocalSettings("utlae", selected ? "1" : "0", deferedCommit: true);
}

/// <summary>Starts without asking the server who plays.</summary>
public sealed class UnitTestLoadOnlyFromUserCachePanelCtrl : UnitTestSwitchPanelCtrl
{
    protected override bool IsOn => User.instance.settings.devLoadOnlyFromUserCache;

    public override void OnSelectToggleButton(bool selected)
    {
        User.instance.settings.UpdateLocalSettings("utlcache", selected ? "1" : "0", deferedCommit: false);
        // The setting is stored before this test, so it is kept even when there is no skipped
        // login. With one, switching off loads the user data from it at once, while switching on
        // does nothing more here.
        if (Main.SkippedLogin is null) UIController.Flier("UIDKey is null. Please restart the app");
        else if (!selected) Main.instance?.InitUserData(Main.SkippedLogin);
    }
}

public sealed class UnitTestTextureAssetBundlePanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly ToggleSwitch _toggleButton1 = null!;
    [Part] readonly ToggleSwitch _toggleButton2 = null!;
    [Part] readonly Control _assetBundleOnlyGroup = null!;
    [Part] readonly ImageItemCtrl _sampleImage = null!;

    public void OnClickDisableTextureAssetBundle(bool selected)
    {
        // The group is the inverse of the switch: it only makes sense while bundles are in use.
        _assetBundleOnlyGroup.IsVisible = !selected;
        __Config.IS_TEXTURE_ASSET_BUNDLE_DISABLED = selected;
        User.instance.settings.UpdateLocalSettings("stasb", selected ? "1" : "0", deferedCommit: false);
    }

    public void OnClickLoadAssetBundleOnly(bool selected)
    {
        __Config.IS_LOAD_ONLY_ASSET_BUNDLE = selected;
        User.instance.settings.UpdateLocalSettings("stlabo", selected ? "1" : "0", deferedCommit: false);
        // Loading only from bundles needs them enabled, so switching it on also stores "0" for
        // "stasb" and shows the group. Switching it off clears the cache instead.
        if (selected) OnClickDisableTextureAssetBundle(false);
        else UpdateManager.ClearApplicationCache();
    }

    protected override void OnCreated()
    {
        _toggleButton1.IsChecked = __Config.IS_TEXTURE_ASSET_BUNDLE_DISABLED;
        _toggleButton2.IsChecked = __Config.IS_LOAD_ONLY_ASSET_BUNDLE;
        _assetBundleOnlyGroup.IsVisible = !__Config.IS_TEXTURE_ASSET_BUNDLE_DISABLED;
        _toggleButton1.Click += (_, _) => OnClickDisableTextureAssetBundle(_toggleButton1.IsChecked == true);
        _toggleButton2.Click += (_, _) => OnClickLoadAssetBundleOnly(_toggleButton2.IsChecked == true);
        _sampleImage.SetOptions(new ImageItemOptions { url = Items.instance.GetImageAssetUrl("SALES_BANNER_TEST") });
    }
}
