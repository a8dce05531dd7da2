/*
 * Builds the groups of switches and draws them. SettingsGroupOptions.All picks the switches that
 * fit this device and player, SettingsGroupCtrl renders one group as a titled list, and
 * SettingItemCtrl draws a single switch. A click is written to the player's local or server
 * settings at once, and SettingsChanged brings the stored state back to the toggle. Since value
 * calls isOn on the current settings at each read, an old options record still tells the present
 * state.
 */
using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Profile.Settings;

/// <summary>A switch of the settings.</summary>
/// <param name="key">The setting.</param>
/// <param name="label">Its name.</param>
/// <param name="isOn">How it stands.</param>
/// <param name="localSetting">It belongs to this computer; else the server keeps it.</param>
/// <param name="note">What explains the label, if it has to be explained.</param>
public record SettingItemOptions(string key, string label, Func<User.Settings, bool> isOn, bool localSetting, string? note = null)
{
    /// <summary>Whether it is on now.</summary>
    public bool value => isOn(User.instance.settings);
}

/// <summary>Switches that belong together.</summary>
public sealed record SettingsGroupOptions : WidgetItemOptions
{
    public string groupName { get; init; } = "";
    public IReadOnlyList<SettingItemOptions> groupItems { get; init; } = [];

    /// <summary>All switches that do something on this computer, as they stand now.</summary>
    public static IReadOnlyList<SettingsGroupOptions> All()
    {
        // Without haptics both HapticFeedback and Vibration become null below, and _Group leaves
        // them out.
        var vibrates = PlatformServices.Haptics is not null;
        SettingsGroupOptions[] groups =
        [
            _Group("profile_panel/profile_title", SettingSwitch.ChipsInProfile),
            _Group("settings/poker_room_title",
                SettingSwitch.AutoReBuy, SettingSwitch.AutoTopOff, SettingSwitch.SidePots,
                SettingSwitch.TableChat, SettingSwitch.Emojis,
                SettingSwitch.AskBeforeFold, SettingSwitch.CardsRoundByRound, SettingSwitch.TournamentPoints,
                vibrates ? SettingSwitch.HapticFeedback : null),
            _Group("settings/sounds_title",
                SettingSwitch.Music, SettingSwitch.Sounds, SettingSwitch.EmojiSounds, SettingSwitch.VoiceMessages),
            _Group("settings/notifications_title", SettingSwitch.Notifications, vibrates ? SettingSwitch.Vibration : null),
            _Group("settings/general_title", SettingSwitch.RudeWords),
            _Group("settings/debug_mode", User.instance.info.isDebugMode == 1 ? SettingSwitch.DebugMode : null),
        ];
        // Drops groups left without switches. Here that can be the debug group alone, when
        // isDebugMode is not 1; the others hold at least one fixed switch.
        return [.. groups.Where(group => group.groupItems.Count > 0)];
    }

    /// <summary>
    /// OfType skips the nulls, which lets the caller write a condition in place of a switch. Now is
    /// read here, so names and notes are in the language of this moment.
    /// </summary>
    static SettingsGroupOptions _Group(string term, params SettingSwitch?[] switches) =>
        new() { groupName = Term(term), groupItems = [.. switches.OfType<SettingSwitch>().Select(item => item.Now)] };
}

/// <summary>
/// Draws the title and hands the switches to the inner list, which makes a SettingItemCtrl for each
/// through the SettingItem template.
/// </summary>
public sealed class SettingsGroupCtrl : WidgetItemCtrl<SettingsGroupOptions>
{
    [Part] readonly TextBlock _groupName = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(SettingsGroupOptions options)
    {
        _groupName.Text = options.groupName;
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.settings.SettingItem, itemsList = options.groupItems });
    }
}

/// <summary>Takes effect at once.</summary>
public class SettingItemCtrl : DataListItemCtrl<SettingItemOptions>
{
    [Part] readonly TextBlock _label = null!;
    [Part] readonly TextBlock _note = null!;
    [Part] readonly ToggleSwitch _toggleButton = null!;

    /// <summary>
    /// Stores the new state as "1" or "0" under the key of the item, then refreshes what is on
    /// screen at the table. It does nothing while no item is set.
    /// </summary>
    public virtual void OnSelectToggleButton(bool selected)
    {
        if (Item is not { } item) return;
        var value = selected ? "1" : "0";
        if (item.localSetting) User.instance.settings.UpdateLocalSettings(item.key, value, deferedCommit: true);
        else User.instance.settings.UpdateViewerServerSettings(item.key, value);
        // This setting also bears on how the player stands to the open table; OpenTable.instance
        // may be null, and then there is nothing to refresh.
        if (item.key == "stetrnmp") OpenTable.instance?.RefreshPlayerRelation();
        PokerRoomControlsCtrl.instance?.Refresh();
    }

    protected override void OnCreated()
    {
        // Click comes from the player, not from setting IsChecked in code, so the refreshes below
        // and in _SetOptions do not write the setting again. A null IsChecked counts as off.
        _toggleButton.Click += (_, _) => OnSelectToggleButton(_toggleButton.IsChecked == true);
        // Keeps the toggle right when the setting changes elsewhere, for instance through another
        // control with the same switch.
        Follow(User.instance.SettingsChanged, () => _toggleButton.IsChecked = Item?.value);
    }

    protected override void _SetOptions(SettingItemOptions item)
    {
        (_label.Text, _note.Text, _toggleButton.IsChecked) = (item.label, item.note, item.value);
        _note.IsVisible = item.note is not null;
    }
}
